import { type ComponentProps, useState } from 'react';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { NestedModal } from '../../../ui/NestedModal.tsx';
import { useEditedWidget } from './editedWidget.ts';
import type { UrlParamChanges } from './widgetParams.ts';

/** No widget has a list with more entries than this. */
const MAX_ENTRIES = 60;

interface FillListWithActionsButtonProps extends Omit<ComponentProps<typeof Button>, 'onClick' | 'type'> {
  /** The settings that fill the list with the game's actions. */
  newListParams: UrlParamChanges;
  onFill: (newListParams: UrlParamChanges) => void;
}

/**
 * Replaces the whole list of a widget with the actions of a game. If the list contains texts that the
 * streamer has typed, the streamer must confirm it first.
 */
export function FillListWithActionsButton({
  newListParams,
  onFill,
  children,
  ...buttonProps
}: FillListWithActionsButtonProps) {
  const t = useTranslator();
  const { params } = useEditedWidget();
  const [isConfirmDialogOpen, setConfirmDialogOpen] = useState(false);
  const hasTypedTexts = () => {
    const newValues = new Set(Object.values(newListParams));
    return Array.from({ length: MAX_ENTRIES }, (_, index) => params.getText(`t${index + 1}`)).some(
      (text) => text !== '' && !newValues.has(text),
    );
  };
  const close = () => setConfirmDialogOpen(false);
  return (
    <>
      <Button
        {...buttonProps}
        type="button"
        onClick={() => (hasTypedTexts() ? setConfirmDialogOpen(true) : onFill(newListParams))}
      >
        {children}
      </Button>
      {isConfirmDialogOpen && (
        <NestedModal
          onClose={close}
          title={t('studio.fillList.title')}
          footer={
            <>
              <Button variant="ghost" type="button" onClick={close}>
                {t('live.connect.cancel')}
              </Button>
              <Button
                variant="danger"
                type="button"
                onClick={() => {
                  close();
                  onFill(newListParams);
                }}
              >
                {t('studio.fillList.replace')}
              </Button>
            </>
          }
        >
          <p className="p-4 text-xs leading-relaxed text-gray-300">{t('studio.fillList.body')}</p>
        </NestedModal>
      )}
    </>
  );
}
