import type { ComponentType } from 'react';

/**
 * Dialogs over the whole of Studio: each draws nothing until its store says so. Git keeps the lines that two branches
 * add.
 */
export const STUDIO_DIALOGS: Readonly<Record<string, ComponentType>> = {};

/** What doesn't stand yet isn't offered. */
export const canOpenSettings = 'WidgetSettingsModal' in STUDIO_DIALOGS;
export const canOpenPresets = 'GiftLayoutPicker' in STUDIO_DIALOGS;
