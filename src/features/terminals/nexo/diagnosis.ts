/*
 * Turns a terminal's diagnosis answer into a flat record of texts for display, or throws an error
 * whose message can be shown. The answer is decoded first, then its additional response, and then
 * the records packed inside that one. Failures are sorted out before any of the details are read.
 */
import { translate } from '@/translations/translate';
import type { Names } from './packedTexts';
import { decodeAdyenSDKTransactionResponse, parseAdditionalResponse, recordIn, textIn } from './packedTexts';

interface DiagnosisResponse {
  Response?: { Result?: string; ErrorCondition?: string; AdditionalResponse?: string };
  HostStatus?: { IsReachableFlag?: boolean }[];
  POIStatus?: { GlobalStatus?: string };
}

/** How a device that takes cards itself is, in the maker's own words. Missing is what it didn't say. */
export interface Diagnosis {
  attestationStatus: string;
  issues: { name: string; message: string }[];
  sdkExpiry: string;
  unconfirmedBatchCount: string;
  isHostReachable?: boolean;
  globalStatus: string;
  forwardAttemptStatus: string;
}

/** A record that comes packed within another. */
const unpacked = (names: Names, name: string): Names => {
  // The record may be a packed text or a plain nested object. A text that can't be decoded gives
  // an empty record, so that its fields read as empty instead of failing the diagnosis.
  const text = textIn(names, name);
  return text ? (decodeAdyenSDKTransactionResponse<Names>(text) ?? {}) : recordIn(names, name);
};

/**
 * A count may come as a number or a text; 0 becomes "0", which keeps it apart from a missing one,
 * "".
 */
const asText = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';

/** Throws the reason, for the user, when there is nothing to read. */
export function decodeAdyenDiagnosisResponse(text: string, isSuccess: boolean): Diagnosis {
  const answer = decodeAdyenSDKTransactionResponse<{ SaleToPOIResponse?: { DiagnosisResponse?: DiagnosisResponse } }>(
    text,
  );
  const { Response, HostStatus, POIStatus } = answer?.SaleToPOIResponse?.DiagnosisResponse ?? {};
  const more = parseAdditionalResponse(Response?.AdditionalResponse);
  // Looked at before isSuccess, so that the terminal's own reason is shown even when the caller
  // already knows that the call failed.
  if (Response?.Result === 'Failure') {
    const { ErrorCondition = '' } = Response;
    if (ErrorCondition === 'Busy') throw new Error(translate('labels.hardware.diagnosticsBusy'));
    throw new Error(
      textIn(more, 'message') || ErrorCondition || translate('labels.hardware.diagnosticsInvalidResponse'),
    );
  }
  // An undecodable text also ends here, as it leaves Response undefined.
  if (!Response || !isSuccess) throw new Error(translate('labels.hardware.diagnosticsInvalidResponse'));
  const attestation = unpacked(more, 'attestationStatus');
  // Anything but a list counts as no issues.
  const issues = Array.isArray(attestation.resolvableIssues) ? (attestation.resolvableIssues as Names[]) : [];
  return {
    attestationStatus: textIn(attestation, 'status'),
    issues: issues.map((issue) => ({ name: textIn(issue, 'name'), message: textIn(issue, 'message') })),
    sdkExpiry: textIn(more, 'sdkExpiry'),
    unconfirmedBatchCount: asText(more.unconfirmedBatchCount),
    isHostReachable: HostStatus?.[0]?.IsReachableFlag,
    globalStatus: POIStatus?.GlobalStatus ?? '',
    forwardAttemptStatus: textIn(unpacked(more, 'storeAndForwardStatus'), 'forwardAttemptStatus'),
  };
}
