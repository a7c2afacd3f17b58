import { useMemo } from 'react';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { openSheet } from './sheets';

/** What the buttons at the foot of the order do. */
export interface TillActions {
  pay: () => void;
  payLater: () => void;
  sendToKitchen: () => void;
}

export function useTillActions(): TillActions {
  const t = useT();
  const toast = useToast();
  return useMemo(() => {
    // Says so instead of doing nothing: a cashier would press again and again.
    const notYet = () => toast.show(t('till.notYet'), { tone: 'warn' });
    return { pay: () => openSheet({ kind: 'pay' }), payLater: notYet, sendToKitchen: notYet };
  }, [t, toast]);
}
