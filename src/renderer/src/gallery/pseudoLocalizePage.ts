/**
 * Simulates a translation, to find texts that don't fit. All texts of the page get accents and become 40 %
 * longer: "Download all games" turns into "Döwwñllöådd ålll gååméés". Short words get six more letters, as
 * "Edit" does in German ("Bearbeiten"). New texts are changed, too, until the returned function restores the
 * English. Elements with `translate="no"` keep their text.
 *
 * Journeys run this function in other pages. So it must not use anything from outside of itself.
 */
export function pseudoLocalizePage(): () => void {
  const PLAIN = 'aceinouyACEINOU';
  const ACCENTED = 'åçéïñöüÿÅÇÉÏÑÖÜ';
  const lengthen = (text: string) => {
    const letters = text.match(/\p{L}/gu)?.length ?? 0;
    // A single letter is a unit or a key, such as "K". It stays as it is.
    const extraPerLetter = letters < 2 ? 0 : Math.max(0.4, 6 / letters);
    let result = '';
    let missingLetters = 0;
    for (const letter of text) {
      const accentedLetter = ACCENTED[PLAIN.indexOf(letter)] ?? letter;
      result += accentedLetter;
      if (!/\p{L}/u.test(letter)) continue;
      for (missingLetters += extraPerLetter; missingLetters >= 1; missingLetters -= 1)
        result += accentedLetter.toLowerCase();
    }
    return result;
  };

  /** The changed texts, by text node or input field: the original and the current text. */
  const translations = new Map<Node, { english: string; accented: string }>();
  const translateNode = (node: Node, english: string, write: (text: string) => void) => {
    if (!english.trim() || translations.get(node)?.accented === english) return;
    if (node.parentElement?.closest('[translate=no], [lang]:not([lang=en]), script, style')) return;
    const translated = lengthen(english);
    translations.set(node, { english, accented: translated });
    write(translated);
  };
  const translateTree = (root: Node) => {
    const nodes = document.createTreeWalker(root, NodeFilter.SHOW_TEXT | NodeFilter.SHOW_ELEMENT);
    for (let node: Node | null = root; node; node = nodes.nextNode()) {
      if (node instanceof Text) translateNode(node, node.data, (text) => ((node as Text).data = text));
      if (node instanceof HTMLInputElement || node instanceof HTMLTextAreaElement) {
        translateNode(node, node.placeholder, (text) => ((node as HTMLInputElement).placeholder = text));
      }
    }
  };

  translateTree(document.body);
  const observer = new MutationObserver((changes) => {
    for (const { target, addedNodes } of changes) [target, ...addedNodes].forEach(translateTree);
  });
  observer.observe(document.body, {
    subtree: true,
    childList: true,
    characterData: true,
    attributeFilter: ['placeholder'],
  });
  return () => {
    observer.disconnect();
    for (const [node, { english, accented: translated }] of translations) {
      if (node instanceof Text && node.data === translated) node.data = english;
      if ('placeholder' in node && node.placeholder === translated) node.placeholder = english;
    }
  };
}
