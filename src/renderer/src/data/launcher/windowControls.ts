export const minimizeWindow = () => window.desktop?.ipc.send('minimize-window');
export const maximizeWindow = () => window.desktop?.ipc.send('maximize-window');
export const closeWindow = () => window.desktop?.ipc.send('close-window');
