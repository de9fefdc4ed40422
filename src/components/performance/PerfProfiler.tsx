import type { ReactNode } from 'react';
import { Profiler } from 'react';
import { PERF_INSTRUMENTATION_ENABLED, recordRender } from '@/core/store/performance';

/** Counts how often a screen is drawn and how long it takes, in builds that measure. */
export function PerfProfiler({ id, children }: { id: string; children: ReactNode }) {
  if (!PERF_INSTRUMENTATION_ENABLED) return children;
  return (
    <Profiler id={id} onRender={recordRender}>
      {children}
    </Profiler>
  );
}
