using System.IO;
using System.Linq;
using System.Threading;
using Engine;

namespace DevTools.Sheets;

/// <summary>
/// Reads sheets as a developer who has signed in. It goes from state to state: sign in, look for the spreadsheet, deliver the sheet that
/// was asked for.
/// </summary>
public sealed class OAuth2Reader : IGoogleSheetReader
{
    static readonly TimeSpan _patience = TimeSpan.FromSeconds(30);

    Context? _context;

    public sealed record SheetDescriptor(string SheetAlias, string ID);

    /// <summary>What the states of one run share.</summary>
    public sealed class Context
    {
        readonly Stack<BaseState> _states = [];

        public ISpreadsheetService? Service;
        public bool SilenceMode;
        public IGoogleSheetReader.SelectEntriesDelegate? SelectEntriesCallback;
        public SheetDescriptor SpreadsheetDescriptor = new("", "");
        public string ActionName = "";

        /// <summary>Chooses sheets by their ids. Without it all are taken.</summary>
        public Predicate<int>? ListPredicate;

        public void PushState(BaseState state)
        {
            _states.Push(state);
            state.Activate(this);
        }

        public void PopState()
        {
            if (_states.TryPop(out var state))
                state.Deactive();
        }

        public BaseState? GetState() => _states.TryPeek(out var state) ? state : null;
    }

    public abstract class BaseState
    {
        protected Context _context = null!;

        public void Activate(Context context)
        {
            _context = context;
            OnActivate();
        }

        public virtual void OnActivate() { }

        public virtual void Deactive() { }

        /// <summary>Makes the exception that ends the run and says why, and logs it.</summary>
        protected static IOException Fail(string message, Exception? cause = null)
        {
            Log.Error(message);
            return new(message, cause);
        }
    }

    sealed class LoginState : BaseState
    {
        const string Scope = "spreadsheets.readonly";
        const string User = "user";

        static string TokenFolder => Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData), "restaurant-tools");

        public override void OnActivate()
        {
            if (!_context.SilenceMode)
                return;
            if (SpreadsheetService.SignIn is not { } signIn)
                throw Fail("GoogleTableTool: nobody can sign in here. Save the sheet as a file with tabs or commas, and import that.");
            if (GameBalanceSettings.OAuthStr == "")
                throw Fail($"GoogleTableTool: authStr should not be void. Set {SpreadsheetService.ClientVariable}");
            using var patience = new CancellationTokenSource(_patience);
            try
            {
                // On another thread, for this one waits.
                var signingIn = Task.Run(() => signIn(GameBalanceSettings.OAuthStr, Scope, User, TokenFolder, patience.Token));
                _context.Service = signingIn.WaitAsync(patience.Token).GetAwaiter().GetResult();
            }
            catch (OperationCanceledException error)
            {
                throw Fail("GoogleTableTool: auth canceled by timed out", error);
            }
            _context.PopState();
            _context.PushState(new DocumentListState());
        }
    }

    sealed class DocumentListState : BaseState
    {
        public override void OnActivate()
        {
            var document = _context.SpreadsheetDescriptor;
            if (document.ID == "")
                throw Fail("Document with empty ID cant be loaded");
            _context.PopState();
            _context.PushState(new DocumentTabsState(document));
        }
    }

    sealed class DocumentTabsState(SheetDescriptor spreadsheet) : BaseState
    {
        public override void OnActivate()
        {
            var items = _context.Service!.GetSheets(spreadsheet.ID)
                .Where(sheet => _context.ListPredicate?.Invoke(sheet.SheetId) != false)
                .ToArray();
            if (!_context.SilenceMode)
                return;
            if (items.Length == 0)
                throw Fail("GoogleTableTool: import failed. Page not found!");
            foreach (var sheet in items)
            {
                Log.Message($"GoogleTableTool: import {sheet.Title} begin");
                _context.SelectEntriesCallback?.Invoke([sheet]);
            }
        }
    }

    public void Execute(IGoogleSheetReader.SelectEntriesDelegate selectEntriesCallback, string spreadsheetID, int GID)
    {
        _context = new()
        {
            SelectEntriesCallback = selectEntriesCallback,
            SilenceMode = true,
            ActionName = "silence import",
            ListPredicate = id => id == GID,
            SpreadsheetDescriptor = new("SilenceSheet", spreadsheetID),
        };
        PushState(new LoginState());
    }

    public void PushState(BaseState baseState) => _context?.PushState(baseState);

    public GoogleTableData GetTableData(Sheet sheet) =>
        _context is { Service: { } service, SpreadsheetDescriptor: { SheetAlias: not "" } document }
            ? new(service.GetValues(document.ID, sheet.Title))
            : new(null);
}
