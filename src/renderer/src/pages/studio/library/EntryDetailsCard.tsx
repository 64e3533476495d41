import { useTranslator } from '../../../i18n/index.ts';
import { useStudioNavigation } from '../studioNavigation.ts';
import { EntryPicture, getLimitedThumbAspect } from './LibraryEntries.tsx';
import { useWidgetLibrary } from './widgetLibrary.ts';
import { formatGameList, getGameLabels } from './librarySections.ts';

const CARD_HEIGHT = 372;

/** Shows details about the library entry under the pointer, in a card beside the library. */
export function EntryDetailsCard() {
  const t = useTranslator();
  const hoveredEntry = useWidgetLibrary((state) => state.hoveredEntry);
  const sceneGame = useStudioNavigation((state) => state.sceneGame);
  if (!hoveredEntry) return null;
  const { entry, centerY } = hoveredEntry;
  const { name, width, height, desc, section } = entry;
  const labels = getGameLabels(entry, sceneGame);
  const game = formatGameList(labels, t.locale);
  const top = Math.max(12, Math.min(centerY - 180, window.innerHeight - CARD_HEIGHT));
  return (
    <div
      className="pointer-events-none fixed right-[300px] z-9500 w-80 animate-fade-in overflow-hidden rounded-2xl border border-white/10 bg-popup shadow-2xl shadow-black/70 max-xl:right-[272px]"
      style={{ top }}
    >
      <div
        className="relative flex max-h-56 w-full items-center justify-center bg-black/35 p-3"
        style={{ aspectRatio: getLimitedThumbAspect(entry) }}
      >
        <EntryPicture key={entry.assetId} entry={entry} className="size-full" />
        {section === 'game' && labels.length > 0 && (
          <span className="absolute top-2.5 left-2.5 max-w-[calc(100%-20px)] rounded bg-[#7c5cff] px-1.5 py-0.5 text-[10px] font-bold text-white">
            {labels.join(' · ')}
          </span>
        )}
      </div>
      <div className="flex flex-col gap-1.5 p-4">
        <p className="flex items-baseline justify-between gap-2">
          <span className="font-display text-sm font-bold text-white">{name}</span>
          <span className="text-[10px] text-gray-500 tabular-nums">
            {width}×{height}
          </span>
        </p>
        <p className="text-xs leading-relaxed text-gray-300">
          {desc || t('studio.library.builtinFor', { game })}
        </p>
        <p className={section === 'game' ? 'text-[11px] text-[#a78bfa]' : 'text-[11px] text-gray-500'}>
          {section === 'game' ? t('studio.library.gameOnly', { game }) : t('studio.library.worksAnywhere')}
        </p>
      </div>
    </div>
  );
}
