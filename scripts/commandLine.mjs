import { parseArgs } from 'node:util';

/**
 * Reads what stands behind a command. `--help` prints the usage and ends the process; so does an option that the command
 * doesn't have.
 */
export function readCommandLine(usage, options = {}) {
  try {
    const read = parseArgs({ allowPositionals: true, options: { ...options, help: { type: 'boolean' } } });
    if (!read.values.help) return read;
    console.log(usage);
    process.exit();
  } catch (error) {
    if (!error.code?.startsWith('ERR_PARSE_ARGS')) throw error;
    // Node's message goes on with advice that doesn't fit npm.
    console.error(`${error.message.split('. ', 1)[0]}.\n\n${usage}`);
    process.exit(2);
  }
}
