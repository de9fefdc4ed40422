/*
 * Collects log lines in memory and writes them in batches to the file of the day. addLog masks a
 * line and queues it; startWriting lets one write run at a time, which takes the whole queue,
 * makes sure that today's file exists and has room, and appends. Nothing is written before init
 * has succeeded, nor while whileNothingIsWritten is at work; lines wait in the meantime. A failed
 * batch returns to the front of the queue. Files past their days are deleted at the start and
 * whenever a new day's file begins.
 */
import dayjs from 'dayjs';
import { messageOf } from '@/core/api/errors';
import { DAYS_TO_HOLD_LOGS } from '@/core/constants/timing';
import { reportMessage } from '@/core/platform/crashReports';
import type { Clock } from '@/core/utils/clock';
import { systemClock } from '@/core/utils/clock';
import { PromiseTimeout } from '@/core/utils/promiseTimeout';
import { actionTime } from '@/core/utils/timeStamps';
import type { PosConfigEntry } from '@/features/config/types';
import { withoutMarks } from '@/translations/direction';
import type { LogFiles, UploadRequest, UploadResult } from './LogFiles';
import type { LogLevel } from './levels';
import { LogLevels, logLevelName } from './levels';
import { dayOfLogFile, fullLogFileName, logFileName } from './logFileNames';
import { maskSecrets } from './maskSecrets';

/**
 * Checked before a write, so a file may grow past it by one batch.
 */
const FULL_FILE_SIZE = 5 * 1024 * 1024;
/** Lines kept while the disk refuses them. */
const MAX_WAITING = 10_000;
/** A disk that never answers must not silence the log until the next start. */
const DISK_TIME_LIMIT = 60_000;

export interface LoggerPlace {
  files: LogFiles;
  /** What each file begins with. It may write lines itself: they wait until the file is there. */
  describeDevice: (report: (line: string) => void) => Promise<unknown>;
  clock?: Clock;
}

/** The till's diary: one text file a day, kept for 30 days. */
export class LoggerService {
  /**
   * Lines not yet handed to a write. Each write takes the array and leaves a new one.
   */
  logRows: string[] = [];
  processBusy = false;
  /**
   * A count, not a flag: writing resumes only when the last of several readers is done.
   */
  uploading = 0;
  logLevel: number = LogLevels.WARN;
  /**
   * As measured before the last write; appending doesn't raise it.
   */
  currentFileSize = 0;
  maxRetries = 3;
  retryDelay = 1000;
  readonly logsDirPath: string;
  private readonly files: LogFiles;
  private readonly clock: Clock;
  private readonly describeDevice: LoggerPlace['describeDevice'];
  private ready = false;
  /**
   * The latest write. It never rejects, because writeWaiting turns a failure into a line of the
   * log.
   */
  private writing: Promise<void> = Promise.resolve();

  constructor({ files, describeDevice, clock = systemClock }: LoggerPlace) {
    this.files = files;
    this.logsDirPath = files.folder;
    this.describeDevice = describeDevice;
    this.clock = clock;
  }

  /**
   * The level is only a label in the line; debugOnly alone decides whether a line can be left out.
   */
  addLog(message: string, level: LogLevel = LogLevels.INFO, debugOnly = false): void {
    if (debugOnly && !this.isDebugEnabled()) return;
    // Masked before it is queued, so logRows holds the masked text as well.
    this.logRows.push(`${this.timeStamp()} [${logLevelName(level)}] : ${maskSecrets(withoutMarks(String(message)))}`);
    // Drops the oldest 10,000 in one go: the 20,001st line leaves 10,001.
    if (this.logRows.length > 2 * MAX_WAITING) this.logRows.splice(0, MAX_WAITING);
    this.startWriting();
  }

  /**
   * Arrow functions, because they are handed on without their object, as info is in beginFile.
   */
  error = (message: string): void => this.addLog(message, LogLevels.ERROR);
  warn = (message: string): void => this.addLog(message, LogLevels.WARN);
  info = (message: string): void => this.addLog(message, LogLevels.INFO);
  debug = (message: string): void => this.addLog(message, LogLevels.DEBUG);

  isDebugEnabled = (): boolean => this.logLevel === LogLevels.DEBUG;

  setLogLevel(entry: PosConfigEntry | null | undefined): void {
    if (!entry || Object.keys(entry).length === 0) return;
    // A level of 0 or none at all becomes WARN.
    this.logLevel = entry.intValue || LogLevels.WARN;
    this.addLog(`================ SETTING LOG LEVEL TO ${this.logLevel} ================`);
  }

  /** Until it has ended, lines only wait: what it asks for the device's description logs as well. */
  async init(): Promise<void> {
    // If this fails or takes too long, init rejects and ready stays false, so lines go on waiting.
    await this.limited(this.createLogsDirectoryIfMissing().then(() => this.beginFileIfMissing()));
    // Must come before startWriting, which does nothing until it is set.
    this.ready = true;
    this.startWriting();
    void this.deleteOldLogFiles();
  }

  async createLogsDirectoryIfMissing(): Promise<void> {
    try {
      if (!(await this.files.exists(this.logsDirPath))) await this.files.mkdir(this.logsDirPath);
    } catch {
      throw new Error('Failed to create logs dir');
    }
  }

  /** Keeps the files still while they are read, however many do so at once. */
  async whileNothingIsWritten<R>(work: () => Promise<R>): Promise<R> {
    // Raised before the wait, so that no new write can begin once the running one has ended.
    this.uploading += 1;
    try {
      await this.writing;
      return await work();
    } finally {
      this.uploading -= 1;
      this.startWriting();
    }
  }

  async deleteOldLogFiles(): Promise<void> {
    // As YYYY-MM-DD, days compare correctly as text. With 30 days, 1 April gives 2 March, and that
    // day goes too.
    const lastToGo = dayjs(this.clock.now()).subtract(DAYS_TO_HOLD_LOGS, 'day').format('YYYY-MM-DD');
    const names = (await this.getDirectoryContent()).map(({ name }) => name);
    const foreign = names.filter((name) => !dayOfLogFile(name));
    if (foreign.length) {
      reportMessage(
        `LoggerService.deleteOldLogFiles: Log directory includes foreign files: ${foreign.join('; ')}`,
        'warning',
      );
    }
    // A name without a day counts as '~', which sorts after every digit, so foreign files are
    // reported but kept.
    await Promise.all(
      names.filter((name) => (dayOfLogFile(name) ?? '~') <= lastToGo).map((name) => this.deleteFile(name)),
    );
  }

  /**
   * A file that can't be deleted stays until the next cleaning tries again.
   */
  deleteFile = (name: string): Promise<void> => this.files.unlink(this.pathOf(name)).catch(() => {});

  /** A folder that can't be read counts as empty. */
  getDirectoryContent = (): Promise<{ name: string; size?: number }[]> =>
    this.files.readDir(this.logsDirPath).catch(() => []);

  /**
   * Null means that the folder or one of its files couldn't be read; an empty folder gives zeros.
   */
  async getLogStats(): Promise<{ totalSize: number; fileCount: number; averageSize: number } | null> {
    try {
      const files = await this.files.readDir(this.logsDirPath);
      const sizes = await Promise.all(
        files.map(async ({ name }) => (await this.files.stat(this.pathOf(name))).size ?? 0),
      );
      const totalSize = sizes.reduce((sum, size) => sum + size, 0);
      return { totalSize, fileCount: sizes.length, averageSize: sizes.length ? totalSize / sizes.length : 0 };
    } catch {
      return null;
    }
  }

  getFileContent = (name: string): Promise<string> => this.files.readFile(this.pathOf(name));

  uploadFiles = (request: UploadRequest): Promise<UploadResult> => this.files.uploadFiles(request).promise;

  getLogsDirPath = (): string => this.logsDirPath;

  pathOf = (name: string): string => `${this.logsDirPath}/${name}`;

  private limited = (work: Promise<void>): Promise<void> =>
    new PromiseTimeout(work, DISK_TIME_LIMIT, 'The disk does not answer', this.clock).promise;

  private timeStamp = (): string => actionTime(this.clock.now());

  /**
   * Worked out anew at each call, so it moves to the next file at midnight.
   */
  private todaysPath = (): string => this.pathOf(logFileName(this.clock.now()));

  private startWriting(): void {
    // May be called at any time: whatever holds writing back here calls it again when it ends.
    if (!this.ready || this.uploading || this.processBusy || this.logRows.length === 0) return;
    this.processBusy = true;
    this.writing = this.writeWaiting();
  }

  private async writeWaiting(): Promise<void> {
    const rows = this.logRows;
    // Lines logged during the write, such as those from describing the device, gather in the new
    // array and go with the next one.
    this.logRows = [];
    let failure: unknown;
    try {
      await this.limited(this.makeRoom().then(() => this.append(`${rows.join('\n')}\n`)));
    } catch (error) {
      failure = error;
      const note = `${this.timeStamp()}: Writing logs to file failed: ${messageOf(error)}`;
      // Keeps the order of time: the refused lines, the note, then what came meanwhile. addLog
      // would put the note last.
      this.logRows = [...rows, note, ...this.logRows];
    }
    // Cleared first, or startWriting would return at once.
    this.processBusy = false;
    // After a failure the next line tries again, not we at once.
    if (!failure) this.startWriting();
  }

  /**
   * Prepares today's file before a batch: begins it when it is missing, moves it aside when it is
   * full.
   */
  private async makeRoom(): Promise<void> {
    const path = this.todaysPath();
    if (!(await this.files.exists(path))) {
      await this.createLogsDirectoryIfMissing();
      await this.beginFile(path);
      void this.deleteOldLogFiles();
      return;
    }
    // A size that can't be read counts as 0, so the file isn't moved.
    this.currentFileSize = await this.files.stat(path).then(
      ({ size = 0 }) => size,
      () => 0,
    );
    // When moving fails, the lines still go into the full file.
    if (this.currentFileSize >= FULL_FILE_SIZE) await this.rotate(path).catch(() => {});
  }

  private async rotate(path: string): Promise<void> {
    // Frees the name of the day, under which the next file begins at once.
    await this.files.moveFile(path, this.pathOf(fullLogFileName(this.clock.now())));
    await this.beginFile(path);
  }

  private async beginFileIfMissing(): Promise<void> {
    const path = this.todaysPath();
    if (!(await this.files.exists(path))) await this.beginFile(path);
  }

  private async beginFile(path: string): Promise<void> {
    // A device that can't be described doesn't stop the log: the file then begins with the error.
    // Lines reported meanwhile only queue up, as init or a write is still under way.
    const device = maskSecrets(await this.describeDevice(this.info).catch((error) => ({ error: messageOf(error) })));
    // Appended: a file that only seemed to be missing keeps its lines.
    await this.files.appendFile(path, `${JSON.stringify(device, null, 2)}\n`);
    this.currentFileSize = 0;
  }

  private async append(text: string): Promise<void> {
    // With three retries there are four attempts and three pauses of a second, well within the
    // disk's limit.
    for (let attempt = 0; ; attempt += 1) {
      try {
        return await this.files.appendFile(this.todaysPath(), text);
      } catch (error) {
        // Goes to writeWaiting, which puts the batch back.
        if (attempt >= this.maxRetries) throw error;
        await new Promise<void>((resolve) => {
          this.clock.setTimeout(resolve, this.retryDelay);
        });
      }
    }
  }
}
