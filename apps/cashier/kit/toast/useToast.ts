import { createContext, useContext, useEffect } from 'react';
import type { Toaster } from './createToaster';

export const ToastContext = createContext<Toaster | null>(null);

/** For components that may be drawn without a provider above them. */
export const useOptionalToast = (): Pick<Toaster, 'show' | 'clear'> | null => useContext(ToastContext);

export function useToast(): Pick<Toaster, 'show' | 'clear'> {
  const toaster = useContext(ToastContext);
  if (!toaster) throw new Error('useToast: missing <ToastProvider> ancestor');
  return toaster;
}

/** Keeps toasts above something at the foot of the window, such as a tab bar. */
export function useToastBaseLift(points: number): void {
  const toaster = useContext(ToastContext);
  useEffect(() => {
    toaster?.baseLift.set(points);
    return () => toaster?.baseLift.set(0);
  }, [toaster, points]);
}
