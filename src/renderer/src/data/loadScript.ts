/**
 * Adds a script of the widgets to this page and waits until it has run. Also resolves if the script couldn't
 * be loaded. Callers must then do without the globals that it defines.
 */
export const loadScript = (url: string): Promise<void> =>
  new Promise((resolve) => {
    const script = document.createElement('script');
    script.src = url;
    script.onload = () => resolve();
    script.onerror = () => resolve();
    document.head.append(script);
  });
