/** Shows the folder of the installed games in the system's file manager. */
export const openInstallFolder = () => void window.api?.openInstallDir().catch(() => {});
