import { ticker } from '../../../../../shared/widgets/ticker.ts';
import type { Settings } from '../../../../../shared/widgets/widget.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { CommitOnBlurField } from './CommitOnBlurField.tsx';
import { EntryList } from './EntryList.tsx';
import { AddEntryButton, EntryRow } from './EntryRow.tsx';
import { LabeledControl } from './LabeledControl.tsx';
import { type EditedWidget, useEditedWidget } from './editedWidget.ts';
import { getUrlChangesToRemoveEntry } from './widgetParams.ts';

const MESSAGE_COUNT = ticker.settings.n;

/** Returns the text key of a message's default text. Undefined if the message has none. */
function getDefaultTextKey(messageNumber: number): string | undefined {
  const settings: Settings = ticker.settings;
  const setting = settings[`m${messageNumber}`];
  return setting?.type === 'text' ? setting.okey : undefined;
}

function readMessage({ params, translateOverlayText }: EditedWidget, messageNumber: number): string {
  const key = getDefaultTextKey(messageNumber);
  const defaultText = key ? translateOverlayText(key) : '';
  return translateOverlayText.getTextToShow(
    key,
    params.getText(`m${messageNumber}`, defaultText),
    defaultText,
  );
}

/** Edits the messages that the ticker shows one after the other. */
export function TickerEditor() {
  const t = useTranslator();
  const editedWidget = useEditedWidget();
  const { params, translateOverlayText, changeParams } = editedWidget;
  const count = params.getInteger('n', MESSAGE_COUNT.def, MESSAGE_COUNT.min, MESSAGE_COUNT.max);
  const isOnlyMessage = count === 1;
  return (
    <LabeledControl label={t('studio.widgets.ticker.messages')}>
      <EntryList
        contents={Array.from({ length: count }, (_, index) => readMessage(editedWidget, index + 1))}
        renderEntry={(messageNumber) => (
          <EntryRow
            removeButton={{
              label: t(
                isOnlyMessage ? 'studio.widgets.ticker.minMessages' : 'studio.widgets.ticker.removeMessage',
              ),
              disabled: isOnlyMessage,
              onClick: () =>
                changeParams({
                  n: String(count - 1),
                  ...getUrlChangesToRemoveEntry(['m'], { entryNumber: messageNumber, count }, (_, position) =>
                    readMessage(editedWidget, position),
                  ),
                }),
            }}
          >
            <span className="w-4 shrink-0 text-center text-[11px] font-semibold text-gray-400 tabular-nums">
              {messageNumber}
            </span>
            <CommitOnBlurField
              value={readMessage(editedWidget, messageNumber)}
              placeholder={t('studio.widgets.ticker.placeholder', { n: messageNumber })}
              onCommit={(typed) =>
                changeParams({
                  [`m${messageNumber}`]: translateOverlayText.getTextToStore(
                    getDefaultTextKey(messageNumber),
                    typed,
                  ),
                })
              }
              aria-label={t('studio.widgets.ticker.placeholder', { n: messageNumber })}
            />
          </EntryRow>
        )}
      />
      <AddEntryButton
        label={t('studio.widgets.ticker.addMessage')}
        count={count}
        max={MESSAGE_COUNT.max}
        onAdd={() => changeParams({ n: String(count + 1), [`m${count + 1}`]: '' })}
      />
    </LabeledControl>
  );
}
