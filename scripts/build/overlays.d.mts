/** Builds the widget pages. `isWantedWidget` selects some of them. */
export function buildOverlays(folder?: string, isWantedWidget?: (kind: string) => boolean): Promise<void>;
export function listWidgetKinds(): string[];
export function isReleasedWidget(kind: string): boolean;
