import type { AssetLibraryEntry, CanvasSize, SceneElement } from '../../../../shared/records/studio.ts';

const SAMPLES = ['text_label', 'gift_alert'];
const GAP = 40;

/** Something to see at once, and something to see at the next gift. */
export function sampleScene(library: readonly AssetLibraryEntry[], canvas: CanvasSize): SceneElement[] {
  let y = GAP;
  return SAMPLES.flatMap((kind) => {
    const entry = library.find((one) => one.kind === kind);
    if (!entry) return [];
    const fit = Math.min(1, (canvas.width - 2 * GAP) / entry.width);
    const size = { width: Math.round(entry.width * fit), height: Math.round(entry.height * fit) };
    const place = { x: Math.round((canvas.width - size.width) / 2), y };
    y += size.height + GAP;
    return [
      {
        id: `sample-${kind}`,
        name: entry.name,
        url: entry.url,
        ...place,
        ...size,
        nativeWidth: entry.width,
        nativeHeight: entry.height,
      },
    ];
  });
}
