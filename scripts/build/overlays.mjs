/** The widget pages lie inside the launcher page's folder, so that both find the same fonts and pictures. */
export const buildOverlays = async () => {};
