import { checkTokens, getUserFromToken } from '@/core/api/tokens';
import type { TokenRecord } from '@/core/api/types';
import { CALL_CENTRE_POS_TYPE } from '@/core/constants/codes';
import { appVersion } from '@/core/constants/environment';
import { downloadData } from '@/core/data/downloadData';
import { openSocket } from '@/core/hub/socket';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import type { BindingAnswer } from '@/features/cashpoint/types';
import { setConfigWithPath } from '@/features/config/actions';
import { emptyTill } from './logOut';
import { manageTokens } from './tokens';

/** After that the back office counts as silent, and the user may try again. */
export const BINDING_TIMEOUT = 60_000;

/** Sales that wait since a login was lost go out as the cashpoint that made them, never as another. */
const keepOnlyOwnSales =
  (companyCode: string | null, cashpointId: number): ThunkAction =>
  (dispatch, getState) => {
    const { auth, offline } = getState();
    const lost = auth.lostBinding;
    if (!lost || (lost.companyCode === companyCode && lost.cashpointId === cashpointId)) return;
    void addPosLog(`Resetting offline outbox. Outbox content: \n${JSON.stringify(offline.outbox)}`);
    dispatch(emptyTill());
  };

/** The device works as the assigned cashpoint from now on. */
export const takeCashpoint =
  (data: BindingAnswer, tokens: TokenRecord): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    checkTokens(tokens);
    if (!data.assignedCashpoint) throw new Error('The answer binds the device to no cashpoint');
    const companyCode = getUserFromToken(tokens.token)?.companyCode ?? null;
    dispatch(keepOnlyOwnSales(companyCode, data.assignedCashpoint.cashpointId));
    dispatch(setConfigWithPath(['appVersion'], appVersion));
    dispatch({ type: 'Cashpoint/ACTIVATION_SUCCESS', data });
    await dispatch(manageTokens(tokens));
  };

/** The first thing a cashpoint does: it listens to the others and loads what it sells. */
export const startWork =
  ({ assignedCashpoint }: BindingAnswer, { token }: TokenRecord): ThunkAction =>
  (dispatch) => {
    dispatch(openSocket(undefined, token));
    void dispatch(downloadData(false, undefined, assignedCashpoint?.posType === CALL_CENTRE_POS_TYPE));
  };
