import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { SectionLabel } from './SectionLabel.tsx';

test('only the product names in a heading are marked as English', () => {
  const markup = renderToStaticMarkup(<SectionLabel>TikTok kullanıcı adın</SectionLabel>);
  expect(markup).toContain('<span lang="en">TikTok</span> kullanıcı adın</p>');
});
