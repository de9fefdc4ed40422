import { statusOf, wasTurnedDown } from '@/core/api/errors';
import { LOG_UPLOAD_CHUNK_SIZE } from '@/core/constants/timing';
import type { PosLogRecord } from '@/features/logs/types';

/** What is sent is wrong, or too much at once; after any other failure the same may well go through. */
const isAboutRecords = (error: unknown): boolean => wasTurnedDown(error) || statusOf(error) === 413;

/** Which records of the audit trail go next, so that one that the back office never takes holds up no others. */
export class NextRecords {
  private length = LOG_UPLOAD_CHUNK_SIZE;
  /** Refused one by one, and nothing was taken since: maybe the back office takes nothing at all. */
  private refused = new Set<PosLogRecord>();
  /** Refused before it took others. Once more, and they alone are to blame. */
  private suspects = new Set<PosLogRecord>();

  of(list: readonly PosLogRecord[]): PosLogRecord[] {
    const untried = list.filter((log) => !this.refused.has(log));
    if (untried.length > 0) return untried.slice(0, this.length);
    this.refused.clear();
    return list.slice(0, this.length);
  }

  /** Those that stay in the list, though later ones have left it. */
  get passedOver(): PosLogRecord[] {
    return [...this.refused];
  }

  taken(): void {
    this.length = Math.min(2 * this.length, LOG_UPLOAD_CHUNK_SIZE);
    if (this.refused.size > 0) this.suspects = this.refused;
    this.refused = new Set();
  }

  /** Gives the record that isn't worth another try, if this was about one. */
  failed([first, ...others]: readonly PosLogRecord[], error: unknown): PosLogRecord | undefined {
    if (!first || !isAboutRecords(error)) return undefined;
    this.length = Math.ceil((1 + others.length) / 2);
    if (others.length > 0) return undefined;
    if (this.suspects.delete(first)) return first;
    this.refused.add(first);
    return undefined;
  }
}
