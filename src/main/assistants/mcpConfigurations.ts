import { createHash } from 'node:crypto';
import type { McpPanelState } from '../../shared/records/playground.ts';

/** Returns the configuration for each AI app, which the streamer copies into it. */
export function createMcpConfigurations(
  serverUrl: string,
  connectionKey: string,
): McpPanelState['configurations'] {
  const headers = { Authorization: `Bearer ${connectionKey}` };
  const toJson = (value: object) => JSON.stringify(value, null, 2);
  // Use a new name for every address and key. Claude Code ignores a server whose name it already has, so it
  // would keep the old address and key.
  const serverName = `zanderloop-${createHash('sha256').update(`${serverUrl} ${connectionKey}`).digest('hex').slice(0, 4)}`;
  return {
    // `--scope user`: the server is available in all of the user's projects.
    claudeCode: `claude mcp add --transport http --scope user ${serverName} ${serverUrl} --header "Authorization: Bearer ${connectionKey}"`,
    cursor: toJson({ mcpServers: { zanderloop: { url: serverUrl, headers } } }),
    vscode: toJson({ servers: { zanderloop: { type: 'http', url: serverUrl, headers } } }),
    windsurf: toJson({ mcpServers: { zanderloop: { serverUrl, headers } } }),
    generic: toJson({ mcpServers: { zanderloop: { type: 'http', url: serverUrl, headers } } }),
  };
}
