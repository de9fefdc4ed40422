import { fetchData } from '@/core/api/fetchData';
import { announcedLoad } from '@/core/data/announcedLoad';
import { fetchRecords, listOf } from '@/core/data/records';
import type { ThunkAction } from '@/core/store/thunk';
import type { PaymentAvailability, PaymentType } from '@/features/paymentTypes/types';
import type { EveryPayConfig } from '../types';

const types = listOf<PaymentType>({ paymentTypeId: 'number', description: 'string' });

/** The ways to pay that changed since then. */
export const getPaymentTypes = (maxRowVer: number): ThunkAction<Promise<void>> =>
  announcedLoad('Payment/GET_REQUEST', 'Payment/GET_FAIL', async (dispatch) => {
    const data = await fetchRecords('PaymentTypes', types, { maxRowVer });
    dispatch({ type: 'Payment/GET_SUCCESS', data });
  });

export const availablePaymentTypes = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const data = (await fetchData<PaymentAvailability | null>('PaymentTypes/Availability')) ?? {};
  dispatch({ type: 'Payment/AVAILABLE_PAYMENT_TYPES', data });
};

export const loadEveryPayConfig = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const { isActive, paymentTypeId } = (await fetchData<Partial<EveryPayConfig> | null>('EveryPay/Status')) ?? {};
  dispatch({ type: 'Payment/SET_EVERY_PAY_STATUS', isActive, paymentTypeId });
};
