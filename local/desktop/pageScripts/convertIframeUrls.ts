/**
 * Lets iframes load addresses with the app's own schemes: `src="zlgame://game/x"` loads
 * `http://game.zlgame.localhost/x`. Otherwise the browser would ask the user whether another program may open
 * the address, in a dialog that blocks the page.
 *
 * This function is sent to pages as source code, so it can't use anything from outside itself.
 */
export const convertIframeUrls = (appSchemes: readonly string[]): void => {
  const schemePattern = appSchemes.join('|');
  const toLocalhostUrl = (url: string) =>
    url.replace(new RegExp(`^(${schemePattern})://([^/?#]*)`, 'i'), 'http://$2.$1.localhost');
  const toAppSchemeUrl = (url: string) =>
    url.replace(new RegExp(`^http://([^/?#]*)\\.(${schemePattern})\\.localhost`), '$2://$1');

  const framePrototype = HTMLIFrameElement.prototype;
  const { get, set } = Object.getOwnPropertyDescriptor(framePrototype, 'src')!;
  Object.defineProperty(framePrototype, 'src', {
    get(this: HTMLIFrameElement) {
      return toAppSchemeUrl(Reflect.apply(get!, this, []) as string);
    },
    set(this: HTMLIFrameElement, url: unknown) {
      Reflect.apply(set!, this, [toLocalhostUrl(String(url))]);
    },
    configurable: true,
    enumerable: true,
  });
  const { setAttribute } = Element.prototype;
  framePrototype.setAttribute = function (name, value) {
    Reflect.apply(setAttribute, this, [name, name === 'src' ? toLocalhostUrl(String(value)) : value]);
  };
};
