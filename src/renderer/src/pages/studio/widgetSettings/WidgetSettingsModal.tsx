import type { ComponentType } from 'react';
import type { SceneElement } from '../../../../../shared/records/studio.ts';
import { widgetKindOf } from '../../../../../shared/scenes/widgetUrl.ts';
import { prizeWidgets } from '../../../../../shared/widgets/prizeWidgets.ts';
import { createSoundSettings } from '../../../../../shared/widgets/soundSettings.ts';
import type { Widget } from '../../../../../shared/widgets/widget.ts';
import { editableWidgets } from '../../../../../shared/widgets/widgets.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { Modal } from '../../../ui/Modal.tsx';
import { useScene } from '../scene/scene.ts';
import { closeSettings, useSelection } from '../scene/selection.ts';
import { BingoEditor } from './BingoEditor.tsx';
import { ActionBoardEditor } from './ActionBoardEditor.tsx';
import { TowerDuelRescueEditor } from './TowerDuelRescueEditor.tsx';
import { GiftListEditor } from './GiftListEditor.tsx';
import { EditedWidgetProvider, useEditedWidget, useEditedWidgetContextValue } from './editedWidget.ts';
import { PrizeEditor } from './PrizeEditor.tsx';
import { SettingField } from './SettingField.tsx';
import { SkinPicker } from './SkinPicker.tsx';
import { TickerEditor } from './TickerEditor.tsx';
import { WidgetTestGiftButton } from './WidgetTestGiftButton.tsx';

/** Additional editors for some widgets. They are shown above the other settings. */
const EDITORS: Readonly<Record<string, ComponentType>> = {
  duel_save: TowerDuelRescueEditor,
  action_board: ActionBoardEditor,
  gift_board: BingoEditor,
  gift_list: GiftListEditor,
  ticker: TickerEditor,
  sub_timer: RestartButton,
  ...Object.fromEntries([...prizeWidgets.keys()].map((kind) => [kind, PrizeEditor])),
};

/** These editors have their own test button, so the dialog doesn't show another one. */
const EDITORS_WITH_TEST_BUTTON = new Set<ComponentType | undefined>([
  PrizeEditor,
  BingoEditor,
  TowerDuelRescueEditor,
]);

const isSoundParam = (param: string) => Object.hasOwn(createSoundSettings(true), param);

/** A dialog with the settings of one widget. Viewers see each change at once. */
export function WidgetSettingsModal() {
  const id = useSelection(({ editedId }) => editedId);
  const element = useScene(({ elements }) => elements.find((candidate) => candidate.id === id));
  const widget = editableWidgets.get(widgetKindOf(element?.url, editableWidgets) ?? '');
  return element && widget && <SettingsDialog key={element.id} element={element} widget={widget} />;
}

function SettingsDialog({ element, widget }: { element: SceneElement; widget: Widget }) {
  const t = useTranslator();
  const editedWidget = useEditedWidgetContextValue(element, widget);
  const Editor = EDITORS[widget.kind];
  const visibleSettings = Object.entries(widget.settings).filter(([, { hidden, showIf }]) => {
    if (hidden || !showIf) return !hidden;
    const conditionSetting = widget.settings[showIf.param];
    const defaultValue = conditionSetting && 'def' in conditionSetting ? String(conditionSetting.def) : '';
    return showIf.in.includes(editedWidget.params.getText(showIf.param, defaultValue));
  });
  return (
    <EditedWidgetProvider value={editedWidget}>
      <Modal
        open
        isSidePanel
        onClose={closeSettings}
        title={element.name || element.id}
        subtitle={t('studio.widgets.modalSubtitle')}
        icon="settings"
        accent={widget.accent}
        footer={
          <>
            {!EDITORS_WITH_TEST_BUTTON.has(Editor) && <WidgetTestGiftButton />}
            <Button variant="primary" type="button" onClick={closeSettings}>
              {t('studio.common.done')}
            </Button>
          </>
        }
      >
        {Editor && (
          <div className="flex flex-col gap-4 border-b border-white/5 p-4">
            <Editor />
          </div>
        )}
        <div className="flex flex-col gap-4 p-4">
          <SkinPicker
            value={editedWidget.params.getText('skin')}
            onChange={(skin) => editedWidget.changeParams({ skin })}
          />
          {/* The sound settings are in a separate group, so that they always share a line. */}
          {[
            visibleSettings.filter(([param]) => !isSoundParam(param)),
            visibleSettings.filter(([param]) => isSoundParam(param)),
          ].map((settings, index) => (
            <div key={index} className="flex flex-wrap items-end gap-x-3 gap-y-4 empty:hidden">
              {settings.map(([param, setting]) => (
                <SettingField key={param} param={param} setting={setting} />
              ))}
            </div>
          ))}
        </div>
      </Modal>
    </EditedWidgetProvider>
  );
}

/** Restarts the countdown of the widget `sub_timer` wherever viewers see it. */
function RestartButton() {
  const t = useTranslator();
  const { changeParams } = useEditedWidget();
  return (
    <Button
      icon="refresh"
      type="button"
      title={t('studio.widgets.subTimer.restartTip')}
      onClick={() => changeParams({ run: Date.now().toString(36) })}
      className="self-start"
    >
      {t('studio.widgets.subTimer.restart')}
    </Button>
  );
}
