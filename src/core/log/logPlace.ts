import { describeDevice } from '@/core/platform/deviceDescription';
import { hostFileSystem } from '@/core/platform/files';
import { hostApi } from '@/core/platform/hostApi';
import type { LogFiles } from './LogFiles';
import type { LoggerPlace } from './LoggerService';
import { pageLogFiles } from './pageLogFiles';

const hostLogFiles = (folder: string): LogFiles => ({ ...hostFileSystem, folder: `${folder || '.'}/logs` });

export const defaultLogPlace = (): LoggerPlace => ({
  files: hostApi ? hostLogFiles(hostApi.appDirectory) : pageLogFiles(),
  describeDevice,
});
