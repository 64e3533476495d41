export function buildPage(out?: string): Promise<void>;
/** Every control on one page, for development and for the journeys. */
export function buildGallery(outDir?: string): Promise<void>;
