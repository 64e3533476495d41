import { expect, test } from 'vitest';
import { convertForOldestBrowser } from './oldestBrowser.mjs';

const convert = (css: string): string =>
  convertForOldestBrowser(css, 'page.css').replaceAll(/\s+/g, ' ').trim();

test('new CSS features are converted to older ones where possible', () => {
  expect(convert('.a { .b { color: red } }')).toBe('.a .b { color: red; }');
  expect(convert('.a { mask-image: url(a.png) }')).toContain('-webkit-mask-image');
  expect(convert('.a { height: 9vh; height: 9dvh }')).toContain('9vh; height: 9dvh');
});

test.each([
  ['color-mix(in srgb, var(--c) 74%, white)', 'var(--c)'],
  ['color-mix(in srgb, var(--c) 30%, var(--ink, red))', 'var(--ink, red)'],
  [
    'linear-gradient(\n  color-mix(in srgb, var(--c), transparent),\n  color-mix(in srgb, var(--d) 9%, #fff)\n)',
    'linear-gradient(var(--c), #fff)',
  ],
])('the mixed color %s gets the alternative %s', (mixed, plain) => {
  const css = convert(`@media print { .a { top: 0; background: ${mixed} } } .b { top: 1px }`);
  expect(css).toContain(
    `@supports not (color: color-mix(in srgb, red, red)) { .a { background: ${plain}; } }`,
  );
  expect(css).toMatch(/\.b \{ top: 1px; \}$/);
});

test.each([
  ['.a { translate: 1px }', 'translate'],
  ['.a { width: calc(3cqw + 1px) }', 'cqw'],
  ['.a { width: max(1px, var(--w) * sin(1rad)) }', 'sin'],
  ['.a:has(b) { top: 0 }', ':has'],
  ['@container (width > 3px) { .a { top: 0 } }', '@container'],
  ['.a { transition: top 1s linear(0, 1) }', 'linear'],
])('the new CSS feature in “%s” is refused outside of @supports', (css, name) => {
  expect(() => convert(css)).toThrow(`page.css: Chrome 103 doesn't know ${name}.`);
  expect(convert(`@supports (translate: 1px) { ${css} }`)).toContain('@supports');
});
