/** Builds the widget pages. `isWanted` selects some of them. */
export function buildOverlays(folder?: string, isWanted?: (kind: string) => boolean): Promise<void>;
export function listWidgetKinds(): string[];
export function isShipped(kind: string): boolean;
