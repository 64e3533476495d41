/*
 * Checks the bytes of the icon and the text of the splash page, as they lie in the resources
 * folder.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

const read = (file: string) => readFileSync(new URL(`../../resources/${file}`, import.meta.url));

test('the application icon contains all sizes that Windows needs, each as a valid picture', () => {
  const icon = read('icon.ico');
  // The number of pictures is at byte 4, and the entries of 16 bytes each start at byte 6.
  const sizes = Array.from({ length: icon.readUInt16LE(4) }, (_, i) => {
    const entry = 6 + i * 16;
    // A size of 256 doesn't fit in one byte and is stored as 0.
    const size = icon.readUInt8(entry) || 256;
    const start = icon.readUInt32LE(entry + 12);
    const body = icon.subarray(start, start + icon.readUInt32LE(entry + 8));
    const isPng = body.readUInt32BE(0) === 0x89504e47;
    // Compare the widths. The height of a bitmap would be twice as large, because an icon's bitmap also
    // contains a mask.
    expect(isPng ? body.readUInt32BE(16) : body.readInt32LE(4)).toBe(size);
    // Header, pixels of 4 bytes, then mask rows padded to 4 bytes: for 16, 40 + 1024 + 64 = 1128.
    if (!isPng) expect(body.length).toBe(40 + size * size * 4 + Math.ceil(size / 32) * 4 * size);
    return size;
  });
  expect(sizes).toEqual([16, 20, 24, 32, 40, 48, 64, 128, 256]);
});

test('the splash page loads no other files', () => {
  const page = read('splash/splash.html').toString();
  expect(page).toMatch(/src="data:image\/webp;base64,.{1000}/);
  expect(page.match(/(src|href)="(?!data:)[^"]*"|url\(|@import/g)).toBeNull();
});
