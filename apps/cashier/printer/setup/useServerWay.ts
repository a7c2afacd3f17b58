import { useEffect, useState } from 'react';
import { askPrinterWay } from '../../api/device/networkPrinters';

/** Whether the server passes slips on to printers of the network; null until it has said so. */
export function useServerWay(): boolean | null {
  const [isOpen, setOpen] = useState<boolean | null>(null);
  useEffect(() => {
    askPrinterWay().then(
      (way) => setOpen(way !== null),
      // No answer isn't "no": the test slip says that the connection is missing.
      () => setOpen(true),
    );
  }, []);
  return isOpen;
}
