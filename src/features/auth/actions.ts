import type { LoginUser } from './types';

export const handleLoginSuccess = (user: LoginUser) => ({ type: 'LOGIN_SUCCESS', user }) as const;
