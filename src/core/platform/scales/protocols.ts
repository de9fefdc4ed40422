const COM_SCALE_PROTOCOL_AP1 = 'AP1';
const COM_SCALE_PROTOCOL_CAS_STREAM = 'CAS';

/** What a scale is spoken to in; most send their weight by themselves. */
export const normalizeComScaleProtocol = (
  protocol: string | null | undefined,
): typeof COM_SCALE_PROTOCOL_AP1 | typeof COM_SCALE_PROTOCOL_CAS_STREAM =>
  protocol?.trim().toUpperCase() === COM_SCALE_PROTOCOL_AP1 ? COM_SCALE_PROTOCOL_AP1 : COM_SCALE_PROTOCOL_CAS_STREAM;

/** Whether the scale sends by itself, and isn't asked. */
export const isStreamProtocol = (protocol: string | null | undefined): boolean =>
  normalizeComScaleProtocol(protocol) === COM_SCALE_PROTOCOL_CAS_STREAM;
