import { useEffect, useState } from 'react';
import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { permissions } from '@/core/permissions/permissions';
import { barcodeCamera } from '@/core/platform/barcodeCamera';

async function isCameraThere(): Promise<boolean> {
  try {
    return (await barcodeCamera()?.isThere()) ?? false;
  } catch (error) {
    void addPosErrorLog(`Error checking camera: ${messageOf(error)}`);
    return false;
  }
}

/** Whether there is a camera to scan with; without one its buttons aren't drawn. */
export function useHasCamera(): boolean {
  const [hasCamera, setHasCamera] = useState(false);
  useEffect(() => {
    let isOver = false;
    void isCameraThere().then((isThere) => isOver || setHasCamera(isThere));
    return () => {
      isOver = true;
    };
  }, []);
  return hasCamera;
}

/** Asks to use it. Settles when the user has answered. */
export const requestCamera = async (): Promise<boolean> => (await permissions.request('camera')).granted;
