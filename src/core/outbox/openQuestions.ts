import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { Middleware } from '@/core/store/middleware';
import { onActions } from '@/core/store/middleware';
import { selectIsRestoring } from '@/core/store/persistence';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import type { TimerId } from '@/core/utils/clock';
import { systemClock } from '@/core/utils/clock';

/** What only the back office can settle, and somebody relies on: was a bill paid twice, a card charged, and the like. */
export interface OpenQuestion {
  /** For the log. */
  about: string;
  /** The numbers of all that waits. They come from what the disk keeps, so no restart forgets them. */
  waiting(state: RootState): readonly number[];
  /** Takes what it settles out of the state. Rejects while nobody can tell. */
  look(number: number): ThunkAction<Promise<unknown>>;
}

const AGAIN_AFTER = 30_000;

/**
 * Looks at each open question as soon as it arises, the till has started or the back office is there again, and then every
 * half minute until it is settled. Of one kind one at a time, as they may move money.
 */
export const settleOpenQuestions =
  (questions: readonly OpenQuestion[]): Middleware =>
  (api) => {
    const { dispatch, getState } = api;
    const kinds = questions.map((question) => ({ question, rests: new Map<number, TimerId>(), isLooking: false }));
    type Kind = (typeof kinds)[number];
    let connections = 0;

    function next({ question, rests }: Kind): number | undefined {
      const state = getState();
      if (!state.offline.online || selectIsRestoring(state)) return undefined;
      return question.waiting(state).find((number) => !rests.has(number));
    }

    function rest(kind: Kind, number: number): void {
      const goOn = (): void => {
        kind.rests.delete(number);
        void look(kind);
      };
      kind.rests.set(number, systemClock.setTimeout(goOn, AGAIN_AFTER));
    }

    async function look(kind: Kind): Promise<void> {
      if (kind.isLooking) return;
      const { about, waiting, look: lookAt } = kind.question;
      kind.isLooking = true;
      for (let number = next(kind); number !== undefined; number = next(kind)) {
        const connection = connections;
        await dispatch(lookAt(number)).catch(
          (error) => void addPosErrorLog(`${about} of ${number} has to wait: ${messageOf(error)}`),
        );
        // What was asked of a broken line says nothing of the new one.
        if (connection === connections && waiting(getState()).includes(number)) rest(kind, number);
      }
      kind.isLooking = false;
    }

    function startAfresh(): void {
      connections += 1;
      for (const { rests } of kinds) {
        for (const timer of rests.values()) systemClock.clearTimeout(timer);
        rests.clear();
      }
    }

    return onActions((action, pass) => {
      const wasOnline = getState().offline.online;
      const result = pass(action);
      if (!wasOnline && getState().offline.online) startAfresh();
      for (const kind of kinds) void look(kind);
      return result;
    })(api);
  };
