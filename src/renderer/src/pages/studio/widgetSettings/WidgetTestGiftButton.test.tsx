// @vitest-environment happy-dom
import { createElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { widgets } from '../../../../../shared/widgets/widgets.ts';
import { type EditedWidget, EditedWidgetProvider } from './editedWidget.ts';
import { readWidgetParams } from './widgetParams.ts';
import { WidgetTestGiftButton } from './WidgetTestGiftButton.tsx';

test.each([
  ['gift_leaderboard', '', true],
  ['gift_list', '', false],
  ['like_meter', '', false],
  ['goal', 'source=likes', false],
  ['goal', 'source=coins', true],
])('the settings of %s?%s offer a test gift: %s', (kind, query, isOffered) => {
  const params = readWidgetParams(`http://overlays.test/${kind}.html?${query}`);
  const value = { widget: widgets.get(kind), params } as EditedWidget;
  const button = renderToStaticMarkup(
    createElement(EditedWidgetProvider, { value }, createElement(WidgetTestGiftButton)),
  );
  expect(button.includes('<button')).toBe(isOffered);
});
