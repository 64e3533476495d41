/** Of Studio's page of actions. */
export const ACTIONS_ACCENT = '#ffc45e';
