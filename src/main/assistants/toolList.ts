import { MCP_TOOLS } from '../../shared/playground/mcpTools.ts';

/** The tools as the MCP protocol lists them. */
export const TOOL_LIST = MCP_TOOLS.map(({ name, title, description, inputSchema, annotations }) => ({
  name,
  title,
  description,
  inputSchema,
  annotations,
}));
