const INSTALLER_EVENT = /^--squirrel-(install|updated|uninstall|obsolete)$/;

/** The installer starts the till to say that it installs, updates or removes it. */
export const isInstallerEvent = (args: string[]): boolean => args.some((argument) => INSTALLER_EVENT.test(argument));

/** The address that the till was asked to open, among the switches and paths of a start. */
export const findUrl = (args: string[]): string | null =>
  args.find((argument) => /^[a-z][a-z0-9+.-]+:\/\//i.test(argument)) ?? null;
