export const normalizeChatName = (name: string): string => name.trim().replace(/^@/, '');

/** 3 to 24 letters, digits, dots and underscores, without a dot at the start or end. */
export const isValidChatName = (name: string): boolean =>
  /^[A-Za-z0-9_](?:[A-Za-z0-9._]{1,22})[A-Za-z0-9_]$/.test(name) && /[A-Za-z0-9]/.test(name);

/**
 * Suggests a name for the chat, from the names in the account. Never suggests the part of the email address
 * before the @, because that would reveal the address. "" if no name is suitable.
 */
export function suggestChatName(accountNames: readonly unknown[], email: string | null | undefined): string {
  const emailName = (email ?? '').split('@', 1)[0]?.trim().toLowerCase() ?? '';
  for (const accountName of accountNames) {
    if (typeof accountName !== 'string') continue;
    const name = accountName
      .trim()
      .replace(/^@/, '')
      .replace(/\s+/g, '_')
      .replace(/[^A-Za-z0-9._]/g, '')
      .replace(/^\.+|\.+$/g, '')
      .slice(0, 24)
      .replace(/\.+$/, '');
    const isEmailName =
      emailName !== '' &&
      [name, accountName.trim()].some((candidate) => candidate.toLowerCase() === emailName);
    if (!isEmailName && isValidChatName(name)) return name;
  }
  return '';
}
