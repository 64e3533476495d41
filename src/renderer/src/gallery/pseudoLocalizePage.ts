/**
 * Lengthens every text of the page by 40 %, short words by six letters ("Edit" is "Bearbeiten" in German), and gives
 * it accents, as a translation would, and goes on doing so while the page changes. Answers the way back to English. Names carry `translate="no"` and stay.
 *
 * Also runs in other pages, by a test, so it may use nothing from outside.
 */
export function speakMadeUpLanguage(): () => void {
  const PLAIN = 'aceinouyACEINOU';
  const ACCENTED = 'åçéïñöüÿÅÇÉÏÑÖÜ';
  const lengthen = (text: string) => {
    const letters = text.match(/\p{L}/gu)?.length ?? 0;
    // A single letter is a unit or a key, and stays one.
    const more = letters < 2 ? 0 : Math.max(0.4, 6 / letters);
    let longer = '';
    let owed = 0;
    for (const letter of text) {
      const own = ACCENTED[PLAIN.indexOf(letter)] ?? letter;
      longer += own;
      if (!/\p{L}/u.test(letter)) continue;
      for (owed += more; owed >= 1; owed -= 1) longer += own.toLowerCase();
    }
    return longer;
  };

  /** By text node or field: what stood there, and what stands there now. */
  const spoken = new Map<Node, { english: string; now: string }>();
  const speak = (node: Node, english: string, write: (text: string) => void) => {
    if (!english.trim() || spoken.get(node)?.now === english) return;
    if (node.parentElement?.closest('[translate=no], [lang]:not([lang=en]), script, style')) return;
    const now = lengthen(english);
    spoken.set(node, { english, now });
    write(now);
  };
  const speakAll = (root: Node) => {
    const nodes = document.createTreeWalker(root, NodeFilter.SHOW_TEXT | NodeFilter.SHOW_ELEMENT);
    for (let node: Node | null = root; node; node = nodes.nextNode()) {
      if (node instanceof Text) speak(node, node.data, (text) => ((node as Text).data = text));
      if (node instanceof HTMLInputElement || node instanceof HTMLTextAreaElement) {
        speak(node, node.placeholder, (text) => ((node as HTMLInputElement).placeholder = text));
      }
    }
  };

  speakAll(document.body);
  const observer = new MutationObserver((changes) => {
    for (const { target, addedNodes } of changes) [target, ...addedNodes].forEach(speakAll);
  });
  observer.observe(document.body, {
    subtree: true,
    childList: true,
    characterData: true,
    attributeFilter: ['placeholder'],
  });
  return () => {
    observer.disconnect();
    for (const [node, { english, now }] of spoken) {
      if (node instanceof Text && node.data === now) node.data = english;
      if ('placeholder' in node && node.placeholder === now) node.placeholder = english;
    }
  };
}
