import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { SectionLabel } from './SectionLabel.tsx';

test('a name in a heading of capitals is marked as English, and the words around it are not', () => {
  const markup = renderToStaticMarkup(<SectionLabel>TikTok kullanıcı adın</SectionLabel>);
  expect(markup).toContain('<span lang="en">TikTok</span> kullanıcı adın</p>');
});
