/** Schemes that the app declared as its own before it was ready. */
const schemes = new Set<string>();

export const declareScheme = (scheme: string): void => void schemes.add(scheme);

export const declaredSchemes = (): string[] => [...schemes];

/**
 * The browser knows no schemes but its own, so `zlgame://game/x` is `http://game.zlgame.localhost/x` to it: a
 * secure origin that stays the same from start to start. The app sees its own form everywhere.
 */
export const toBrowserAddress = (url: string): string => {
  const parts = /^([a-z][a-z0-9+.-]*):\/\/([^/?#]*)(.*)$/is.exec(url);
  const scheme = parts?.[1]?.toLowerCase();
  return parts && scheme && schemes.has(scheme) ? `http://${parts[2]}.${scheme}.localhost${parts[3]}` : url;
};

export const toAppAddress = (url: string): string => {
  const parts = /^http:\/\/([^/?#]*)\.([^./?#]+)\.localhost(?=[/?#]|$)(.*)$/s.exec(url);
  return parts && schemes.has(parts[2]!) ? `${parts[2]}://${parts[1]}${parts[3]}` : url;
};
