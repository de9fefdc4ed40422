import { describeDevice } from '@/core/platform/deviceDescription';
import type { LoggerPlace } from './LoggerService';
import { pageLogFiles } from './pageLogFiles';

export const defaultLogPlace = (): LoggerPlace => ({ files: pageLogFiles(), describeDevice });
