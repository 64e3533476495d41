/** Builds the widget pages, or those that are wanted. */
export function buildOverlays(folder?: string, isWanted?: (kind: string) => boolean): Promise<void>;
export function widgetKinds(): string[];
export function isShipped(kind: string): boolean;
