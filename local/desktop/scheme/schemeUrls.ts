/** The app's own schemes, such as "zlgame". The app registers them before it is ready. */
const appSchemes = new Set<string>();

export const addAppScheme = (scheme: string): void => void appSchemes.add(scheme);

export const getAppSchemes = (): string[] => [...appSchemes];

/**
 * Converts an address of one of the app's schemes to one that the browser can load: `zlgame://game/x` becomes
 * `http://game.zlgame.localhost/x`. The browser treats that as secure, and as the same origin after each
 * start. `toAppSchemeUrl` converts it back, so the app only sees its own form.
 */
export const toLocalhostUrl = (url: string): string => {
  const parts = /^([a-z][a-z0-9+.-]*):\/\/([^/?#]*)(.*)$/is.exec(url);
  const scheme = parts?.[1]?.toLowerCase();
  return parts && scheme && appSchemes.has(scheme)
    ? `http://${parts[2]}.${scheme}.localhost${parts[3]}`
    : url;
};

export const toAppSchemeUrl = (url: string): string => {
  const parts = /^http:\/\/([^/?#]*)\.([^./?#]+)\.localhost(?=[/?#]|$)(.*)$/s.exec(url);
  return parts && appSchemes.has(parts[2]!) ? `${parts[2]}://${parts[1]}${parts[3]}` : url;
};
