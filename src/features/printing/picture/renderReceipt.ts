import { addPosLog } from '@/core/log/appLogger';
import type { OutputList } from '../layout/tokens';
import type { Logo } from './ReceiptDrawing';
import { ReceiptDrawing } from './ReceiptDrawing';

/** A PNG picture in Base64, with its size in dots. */
export interface ReceiptPicture {
  data: string;
  width: number;
  height: number;
}

interface Paper {
  /** Dots across the paper. */
  width?: number;
  /** Paints the paper white, for printers that take nothing for black. */
  hasBackground?: boolean;
  /** The company's logo: a JPEG picture in Base64. */
  logo?: string | null;
}

const WIDTH = 576;

async function loadLogo(data: string): Promise<Logo | null> {
  const image = new Image();
  image.src = `data:image/jpeg;base64,${data}`;
  try {
    await image.decode();
    return { image, width: image.naturalWidth, height: image.naturalHeight };
  } catch (error) {
    void addPosLog(`error loading image: ${error}`);
    return null;
  }
}

function contextOf(canvas: HTMLCanvasElement): CanvasRenderingContext2D {
  const context = canvas.getContext('2d');
  if (!context) throw new Error('This device can draw no receipts');
  return context;
}

/** Draws a receipt for a printer that lacks the letters for it. */
export async function renderReceiptOnCanvas(receipt: Readonly<OutputList>, paper: Paper = {}): Promise<ReceiptPicture> {
  const { width = WIDTH, hasBackground = false, logo } = paper;
  const shownLogo = logo && receipt.includes('{Logo}') ? await loadLogo(logo) : null;
  const canvas = document.createElement('canvas');
  canvas.width = width;
  const drawing = new ReceiptDrawing(contextOf(canvas), width, shownLogo).lay(receipt);
  canvas.height = Math.ceil(drawing.height);
  const context = contextOf(canvas);
  if (hasBackground) {
    context.fillStyle = 'white';
    context.fillRect(0, 0, width, canvas.height);
    context.fillStyle = 'black';
  }
  drawing.draw(context);
  const [, data = ''] = canvas.toDataURL('image/png').split(',');
  return { data, width, height: canvas.height };
}
