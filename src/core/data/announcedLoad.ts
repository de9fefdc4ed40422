import type { Actions, ActionType, Dispatch } from '@/core/store/actions';
import type { ThunkAction } from '@/core/store/thunk';

/** Actions that need no fields of their own. */
type Notice = { [T in ActionType]: object extends Actions[T] ? T : never }[ActionType];

/** A load that says when it begins and when it fails. The failure goes on to whoever waits for the load. */
export const announcedLoad =
  (request: Notice, fail: Notice, load: (dispatch: Dispatch) => Promise<void>): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const tell = dispatch as (notice: { type: Notice; error?: unknown }) => void;
    tell({ type: request });
    try {
      await load(dispatch);
    } catch (error) {
      tell({ type: fail, error });
      throw error;
    }
  };
