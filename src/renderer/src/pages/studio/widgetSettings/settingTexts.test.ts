import { expect, test } from 'vitest';
import { editableWidgets } from '../../../../../shared/widgets/widgets.ts';
import { createTranslator, loadAllTexts } from '../../../i18n/index.ts';
import { getOptionLabel, getSettingLabel } from './settingTexts.ts';

test('each setting in the dialog has a label, and so does each of its options', async () => {
  await loadAllTexts('en');
  const t = createTranslator('en');
  const unnamed = [...editableWidgets.values()].flatMap(({ kind, settings }) =>
    Object.entries(settings).flatMap(([param, setting]) => {
      if (setting.hidden) return [];
      const names: (readonly [string, string])[] = [];
      if (setting.type === 'choice' || setting.type === 'switch') {
        const options = setting.type === 'choice' ? setting.options : ['on', 'off'];
        names.push(...options.map((option) => [option, getOptionLabel(t, kind, setting, option)] as const));
      }
      return [[param, getSettingLabel(t, kind, param, setting)] as const, ...names]
        .filter(([id, name]) => name === '' || name.includes('{') || (name === id && !/^\d$/.test(id)))
        .map(([id]) => `${kind}.${param}: ${id}`);
    }),
  );
  expect(unnamed, 'Missing texts in src/renderer/src/i18n/en/studio.json, under "widgets"').toEqual([]);
});
