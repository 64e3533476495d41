/**
 * Leads frames of the app's own schemes straight to the address that the browser knows them by. On its own it would ask
 * the user, in a dialog that takes all input from the page, whether some other program may open such an address.
 *
 * Sent to pages as source: it may use nothing from outside itself.
 */
export const leadFrames = (schemes: readonly string[]): void => {
  const known = schemes.join('|');
  const toBrowser = (address: string) =>
    address.replace(new RegExp(`^(${known})://([^/?#]*)`, 'i'), 'http://$2.$1.localhost');
  const toApp = (address: string) =>
    address.replace(new RegExp(`^http://([^/?#]*)\\.(${known})\\.localhost`), '$2://$1');

  const frame = HTMLIFrameElement.prototype;
  const { get, set } = Object.getOwnPropertyDescriptor(frame, 'src')!;
  Object.defineProperty(frame, 'src', {
    get(this: HTMLIFrameElement) {
      return toApp(Reflect.apply(get!, this, []) as string);
    },
    set(this: HTMLIFrameElement, address: unknown) {
      Reflect.apply(set!, this, [toBrowser(String(address))]);
    },
    configurable: true,
    enumerable: true,
  });
  const { setAttribute } = Element.prototype;
  frame.setAttribute = function (name, value) {
    Reflect.apply(setAttribute, this, [name, name === 'src' ? toBrowser(String(value)) : value]);
  };
};
