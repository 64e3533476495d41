import { useState } from 'react';
import { useTranslator } from '../../../i18n/index.ts';
import { AssetPicture } from './AssetPicture.tsx';
import { useEditedWidget } from './editedWidget.ts';
import { StickerPicker } from './StickerPicker.tsx';

/** Shows the sticker of a card. A click opens the sticker picker. */
export function StickerPickerButton({
  param,
  defaultSticker = '',
}: {
  param: string;
  defaultSticker?: string;
}) {
  const t = useTranslator();
  const { params, changeParams } = useEditedWidget();
  const [isOpen, setOpen] = useState(false);
  const sticker = params.getText(param) || defaultSticker;
  return (
    <>
      <button
        type="button"
        title={t('studio.board.changeSticker')}
        aria-label={t('studio.board.changeSticker')}
        onClick={() => setOpen(true)}
        className="press-97 focus-ring shrink-0 rounded-lg border border-white/10 bg-field p-1 hover:border-white/25"
      >
        <AssetPicture path={sticker} icon="sparkles" className="size-8" />
      </button>
      {isOpen && (
        <StickerPicker
          selectedPath={sticker}
          onClose={() => setOpen(false)}
          onPick={(path) => {
            setOpen(false);
            if (path !== sticker) changeParams({ [param]: path });
          }}
        />
      )}
    </>
  );
}
