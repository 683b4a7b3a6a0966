using System.Net.Http;

namespace Services.Network;

public enum RequestMethod
{
    Get = 0,

    /// <summary>Sends JSON.</summary>
    Post = 1,

    /// <summary>Sends a form of texts and files.</summary>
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
