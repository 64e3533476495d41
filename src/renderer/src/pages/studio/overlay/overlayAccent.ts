export const OVERLAY_ACCENT = '#7abbff';
