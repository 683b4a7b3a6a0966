using System.Net.Http;

namespace Services.Network;

public enum RequestMethod
{
    Get = 0,

    /// <summary>With JSON as its body.</summary>
    Post = 1,

    /// <summary>With a form of texts and files as its body.</summary>
    PostMultipart = 2,
}

static class HttpMethodMap
{
    public static HttpMethod Of(RequestMethod method) => method switch
    {
        RequestMethod.Get => HttpMethod.Get,
        RequestMethod.Post or RequestMethod.PostMultipart => HttpMethod.Post,
        _ => throw new ArgumentOutOfRangeException(nameof(method), method, null),
    };
}
