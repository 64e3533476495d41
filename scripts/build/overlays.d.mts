/** Builds the widget pages; tests build only those that they open, into a folder of their own. */
export function buildOverlays(folder?: string, isWanted?: (kind: string) => boolean): Promise<void>;
export function widgetKinds(): string[];
