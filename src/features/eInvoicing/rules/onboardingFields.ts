import type { RootState } from '@/core/store/state';
import type { ZatcaOnboarding } from '@/features/cashpoint/types';
import { selectCompanyInfo } from '@/features/config/selectors';

export const OTP_LENGTH = 6;

export interface OnboardingFields {
  model: string;
  identifier: string;
  orgName: string;
  vatNumber: string;
  branchName: string;
  branchAddress: string;
  industryName: string;
  otp: string;
}

/** What the till knows already. */
export function knownFields(state: RootState, model: string): OnboardingFields {
  const company = selectCompanyInfo(state);
  const text = (keyword: string): string => company[keyword]?.textValue ?? '';
  const { companyCode } = state.auth.user ?? {};
  const { cashpointId } = state.cashpoint.config;
  return {
    model,
    identifier: companyCode && cashpointId ? `${companyCode}_${cashpointId}` : '',
    orgName: text('companyName'),
    vatNumber: text('KMKNR'),
    branchName: state.cashpoint.assigned?.salepointName ?? '',
    branchAddress: ['address', 'county', 'city', 'zipCode'].map(text).filter(Boolean).join(', '),
    industryName: 'Food and beverage',
    otp: '',
  };
}

export const isComplete = (fields: OnboardingFields): boolean =>
  Object.values(fields).every((text) => text !== '') && fields.otp.length === OTP_LENGTH;

export const bodyOf = (fields: OnboardingFields): ZatcaOnboarding => ({
  deviceInfo: { model: fields.model, sn: fields.identifier },
  orgInfo: {
    name: fields.orgName,
    vatNo: fields.vatNumber,
    branchName: fields.branchName,
    branchAddress: fields.branchAddress,
    industryName: fields.industryName,
  },
  otp: fields.otp,
});
