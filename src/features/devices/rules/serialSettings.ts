/**
 * Holds the defaults and choices for devices on a serial line, and the helpers that recognise and
 * shorten COM port names. The defaults feed the base configs, and each of them also occurs among
 * the options for its setting, so a new device begins with a value that can be picked.
 */
const PARITY_NONE = 'n';
const PARITY_EVEN = 'e';
const PARITY_ODD = 'o';

export const COM_PRINTER_DEFAULT_BAUD = 9600;
export const COM_PRINTER_BAUD_RATES: readonly number[] = [4800, 9600, 19200, 38400, 57600, 115200];

export const COM_SCALE_DEFAULT_BAUD = 9600;
export const COM_SCALE_DEFAULT_PARITY = PARITY_NONE;
export const COM_SCALE_DEFAULT_DATA_BITS = 8;
export const COM_SCALE_DEFAULT_STOP_BITS = 1;
export const COM_SCALE_DEFAULT_PROTOCOL = 'CAS';
/**
 * Reaches lower than the printers' list, which begins at 4800.
 */
export const COM_SCALE_BAUD_RATES: readonly number[] = [1200, 2400, 4800, 9600, 19200, 38400, 57600, 115200];

export const DISTANCE_READER_DEFAULT_BAUD = 9600;
export const DISTANCE_READER_DEFAULT_PARITY = PARITY_NONE;
export const DISTANCE_READER_DEFAULT_DATA_BITS = 8;
export const DISTANCE_READER_DEFAULT_STOP_BITS = 1;

/**
 * The labels are translation keys; the value is the letter that the defaults use as well.
 */
export const COM_PARITY_OPTIONS = [
  { label: 'labels.hardware.parityNone', value: PARITY_NONE },
  { label: 'labels.hardware.parityEven', value: PARITY_EVEN },
  { label: 'labels.hardware.parityOdd', value: PARITY_ODD },
] as const;
export const COM_DATA_BITS_OPTIONS: readonly number[] = [7, 8];
export const COM_STOP_BITS_OPTIONS: readonly number[] = [1, 2];
export const COM_SCALE_PROTOCOL_OPTIONS = [
  { label: 'labels.hardware.comScaleProtocolCas', value: 'CAS' },
  { label: 'labels.hardware.comScaleProtocolAp1', value: 'AP1' },
] as const;

/** A whole port name. */
export const COM_PORT_REGEX = /^COM\d+$/;
/**
 * Case is ignored here, and a name without the prefix comes back unchanged: "com3" gives "3", "7"
 * stays "7".
 */
const COM_PORT_PREFIX_REGEX = /^COM/i;

/** Whether the device hangs on a serial port, and not on the network or a driver. */
export const isComPort = (port: string | null | undefined): boolean => !!port?.startsWith('COM');

/** "COM12" gives "12". */
export const parseComPortNumber = (name: string): string => name.replace(COM_PORT_PREFIX_REGEX, '');
