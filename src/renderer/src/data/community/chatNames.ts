export const normalizeChatName = (name: string): string => name.trim().replace(/^@/, '');

export const isValidChatName = (name: string): boolean =>
  /^[A-Za-z0-9_](?:[A-Za-z0-9._]{1,22})[A-Za-z0-9_]$/.test(name) && /[A-Za-z0-9]/.test(name);

/** A first name to choose, from what the account tells; never the address that it signs in with. "" for none. */
export function suggestChatName(hints: readonly unknown[], email: string | null | undefined): string {
  const local = (email ?? '').split('@', 1)[0]?.trim().toLowerCase() ?? '';
  for (const hint of hints) {
    if (typeof hint !== 'string') continue;
    const name = hint
      .trim()
      .replace(/^@/, '')
      .replace(/\s+/g, '_')
      .replace(/[^A-Za-z0-9._]/g, '')
      .replace(/^\.+|\.+$/g, '')
      .slice(0, 24)
      .replace(/\.+$/, '');
    const isAddress = local !== '' && [name, hint.trim()].some((each) => each.toLowerCase() === local);
    if (!isAddress && isValidChatName(name)) return name;
  }
  return '';
}
