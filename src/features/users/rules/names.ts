import type { PosUser } from '../types';

export const fullName = ({ firstName, lastName }: Pick<PosUser, 'firstName' | 'lastName'>): string =>
  [firstName, lastName].filter(Boolean).join(' ');
