/** Set in the environment of the host's process. Each may be left out. */
export interface Settings {
  /** The till's own data; a second till on the same machine needs a folder of its own. */
  userData?: string;
  /** The address of the back office's web API, when it isn't the one that the page was built with. */
  api?: string;
  /** The business register's public service, the same way. */
  businessRegister?: string;
  /** The browser to draw the windows with. */
  browser?: string;
  /** Made-up displays for a machine without any, such as "{0,0 1366x768}{1366,0 1024x768}". */
  displays?: string;
  /** A folder with links named COM1, COM2 ... to serial devices, for a machine without COM ports of its own. */
  comPorts?: string;
  /** The address and mask of a network in which printers are searched, for a machine without any: "127.0.0.9/255.255.255.240". */
  network?: string;
  /** Where crashes of the host are reported to; without it nothing is sent. */
  crashReports?: string;
  /** The cloud push project, as JSON; without it no push messages arrive. */
  pushProject?: string;
}

export const readSettings = (environment: NodeJS.ProcessEnv = process.env): Settings => ({
  userData: environment.TILL_USER_DATA,
  api: environment.TILL_API?.replace(/[^/]$/, '$&/'),
  businessRegister: environment.TILL_BUSINESS_REGISTER,
  browser: environment.TILL_BROWSER,
  displays: environment.TILL_DISPLAYS,
  comPorts: environment.TILL_COM_PORTS,
  network: environment.TILL_NETWORK,
  crashReports: environment.TILL_CRASH_REPORTS,
  pushProject: environment.TILL_PUSH_PROJECT,
});
