interface MenuItem {
  label?: string;
  role?: string;
  click?: () => void;
  submenu?: MenuItem[];
}

/** Electron's `Menu`. It stores the items but never shows them. */
export class SimulatedMenu {
  static #applicationMenu: SimulatedMenu | null = null;
  readonly items: MenuItem[];

  constructor(items: MenuItem[] = []) {
    this.items = items;
  }

  static buildFromTemplate(template: MenuItem[]): SimulatedMenu {
    return new SimulatedMenu(template);
  }

  static setApplicationMenu(menu: SimulatedMenu | null): void {
    SimulatedMenu.#applicationMenu = menu;
  }

  static getApplicationMenu(): SimulatedMenu | null {
    return SimulatedMenu.#applicationMenu;
  }

  popup(): void {}
}
