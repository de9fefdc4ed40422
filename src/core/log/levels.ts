export const LogLevels = { ERROR: 0, WARN: 1, INFO: 2, DEBUG: 3 } as const;

export type LogLevel = (typeof LogLevels)[keyof typeof LogLevels];

const names = Object.keys(LogLevels);

export const logLevelName = (level: LogLevel): string => names[level] ?? 'INFO';
