import { fetchData } from '@/core/api/fetchData';
import { announcedLoad } from '@/core/data/announcedLoad';
import type { ThunkAction } from '@/core/store/thunk';
import type { PosUser, UserGroup, UserSalePoints } from '../types';

/** Those who may work at this till. */
export const getAllUsers = (maxRowVer: number): ThunkAction<Promise<void>> =>
  announcedLoad('GET_USERS_REQUEST', 'GET_USERS_FAIL', async (dispatch) => {
    const users = (await fetchData<PosUser[] | null>('VxUser', { maxRowVer })) ?? [];
    dispatch({ type: 'GET_USERS_SUCCESS', users, isInitialLoad: maxRowVer === 0 });
  });

/** Everybody in the company. */
export const getAllVxUsers =
  (maxRowVer: number): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const allUsers = (await fetchData<PosUser[] | null>('VxUser/All', { maxRowVer })) ?? [];
    dispatch({ type: 'GET_ALL_VX_USERS_SUCCESS', allUsers, isInitialLoad: maxRowVer === 0 });
  };

export const getUserGroups = (maxRowVer: number): ThunkAction<Promise<void>> =>
  announcedLoad('GET_USER_GROUPS_REQUEST', 'GET_USER_GROUPS_FAIL', async (dispatch) => {
    const userGroups = (await fetchData<UserGroup[] | null>('UserGroups', { maxRowVer })) ?? [];
    dispatch({ type: 'GET_USER_GROUPS_SUCCESS', userGroups });
  });

export const getUserSalePoints = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const userSalePoints = (await fetchData<UserSalePoints | null>('SalePoints/UserSalePoints')) ?? {};
  dispatch({ type: 'GET_USER_SALE_POINTS_SUCCESS', userSalePoints });
};
