import type { Switches } from '../browser/switches.ts';

/**
 * Electron's `app.commandLine`: the switches from the process's command line, and those that the app's code
 * adds.
 */
class CommandLine {
  readonly switches: Switches = new Map();

  /** Adds the switches in a list of arguments, e.g. `--lang=de`. Other arguments are ignored. */
  addSwitches(args: string[]): void {
    for (const arg of args) {
      const [, name, value = ''] = /^--([^=]+)(?:=(.*))?$/s.exec(arg) ?? [];
      if (name) this.switches.set(name, value);
    }
  }

  appendSwitch(name: string, value = ''): void {
    // The new value replaces the old one, even for lists such as `disable-features`. Electron does the same.
    this.switches.set(name.replace(/^--/, ''), value);
  }

  appendArgument(argument: string): void {
    this.addSwitches([argument]);
  }

  hasSwitch(name: string): boolean {
    return this.switches.has(name);
  }

  getSwitchValue(name: string): string {
    return this.switches.get(name) ?? '';
  }

  removeSwitch(name: string): void {
    this.switches.delete(name);
  }
}

export const commandLine = new CommandLine();
