import { useTranslator } from '../../../i18n/index.ts';
import { Modal } from '../../../ui/Modal.tsx';
import { OVERLAY_ACCENT } from '../overlay/overlayAccent.ts';
import { useScene } from '../scene/scene.ts';
import { studioGameLabel } from '../studioGames.ts';
import { setPresetPickerOpen, useGameIdOfOpenScene, useStudioNavigation } from '../studioNavigation.ts';
import { addActionBoardPreset } from './addActionBoardPreset.ts';
import { GiftLayoutPreview } from './GiftLayoutPreview.tsx';
import { ACTION_BOARD_PRESETS } from './actionBoardPresets.ts';

/**
 * A dialog with ready-made action boards, which show viewers what each gift does. A click adds the boards of
 * a preset to the scene.
 */
export function GiftLayoutPicker() {
  const t = useTranslator();
  const isOpen = useStudioNavigation((navigation) => navigation.isPresetPickerOpen);
  const canvas = useScene((state) => state.canvas);
  const gameId = useGameIdOfOpenScene();
  return (
    <Modal
      open={isOpen}
      onClose={() => setPresetPickerOpen(false)}
      title={t('studio.presets.title')}
      subtitle={
        gameId
          ? t('studio.presets.subtitle', { game: studioGameLabel(gameId) })
          : t('studio.presets.subtitleNoGame')
      }
      icon="gift"
      accent={OVERLAY_ACCENT}
      maxWidth="max-w-3xl"
    >
      <div className="grid grid-cols-2 gap-2.5 p-4 lg:grid-cols-3">
        {ACTION_BOARD_PRESETS.map((preset) => (
          <button
            key={preset.id}
            type="button"
            onClick={() => void addActionBoardPreset(preset)}
            className="press-98 focus-ring flex flex-col items-center gap-1 rounded-xl border border-white/5 bg-white/3 p-2.5 text-center transition-colors hover:border-white/25 hover:bg-white/8"
          >
            <span className="flex h-[116px] items-center">
              <GiftLayoutPreview preset={preset} aspectRatio={canvas.width / Math.max(1, canvas.height)} />
            </span>
            <span className="pt-1.5 text-xs font-bold wrap-anywhere text-white">
              {t(`studio.presets.items.${preset.id}.name`)}
            </span>
            <span className="text-[11px] leading-snug wrap-anywhere text-gray-400">
              {t(`studio.presets.items.${preset.id}.desc`)}
            </span>
          </button>
        ))}
      </div>
      <p className="px-4 pb-4 text-center text-[11px] leading-relaxed text-gray-400">
        {t('studio.presets.footer')}
      </p>
    </Modal>
  );
}
