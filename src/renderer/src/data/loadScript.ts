/** Runs a script of the widgets' once in this page. Resolves also when that fails: what it brings is missing then. */
export const loadScript = (address: string): Promise<void> =>
  new Promise((resolve) => {
    const script = document.createElement('script');
    script.src = address;
    script.onload = () => resolve();
    script.onerror = () => resolve();
    document.head.append(script);
  });
