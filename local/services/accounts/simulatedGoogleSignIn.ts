const escapeHtml = (text: string) =>
  text.replace(/[&<>"']/g, (character) => `&#${character.codePointAt(0)};`);

/** Returns a page that replaces Google's account chooser. Its "Cancel" button sends an empty address. */
export function renderSimulatedGoogleSignIn(query: URLSearchParams): string {
  const hiddenFields = [...query]
    .map(([name, value]) => `<input type="hidden" name="${escapeHtml(name)}" value="${escapeHtml(value)}">`)
    .join('');
  return `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Sign in with Google (practice)</title>
<style>
  body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: #16161d; color: #f4f4f6;
    font: 16px/1.5 system-ui, sans-serif; }
  main { width: min(360px, 90vw); padding: 32px; border-radius: 16px; background: #22222c; }
  h1 { margin: 0 0 4px; font-size: 22px; }
  p { margin: 0 0 24px; color: #a9a9b8; font-size: 14px; }
  label { display: block; margin-bottom: 6px; font-size: 14px; }
  input { box-sizing: border-box; width: 100%; padding: 12px; border: 1px solid #45455a; border-radius: 8px;
    background: #16161d; color: inherit; font: inherit; }
  button { width: 100%; margin-top: 12px; padding: 12px; border: 0; border-radius: 8px; background: #4c7dff;
    color: #fff; font: inherit; font-weight: 600; cursor: pointer; }
  button.quiet { background: none; color: #a9a9b8; font-weight: 400; }
</style>
<main>
  <h1>Choose an account</h1>
  <p>This page stands in for Google's while you develop. Any address works.</p>
  <form>${hiddenFields}
    <label for="email">E-mail</label>
    <input id="email" name="email" type="email" value="streamer@example.com" required autofocus>
    <button>Continue</button>
  </form>
  <form>${hiddenFields}<input type="hidden" name="email" value=""><button class="quiet">Cancel</button></form>
</main>
</html>`;
}
