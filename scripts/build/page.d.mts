export function buildPage(out?: string): Promise<void>;
/** Builds a page that shows all controls, for development and for the journeys. */
export function buildGallery(outDir?: string): Promise<void>;
