import { createContext, useContext } from 'react';
import { createStore, useStore } from '../../platform/createStore';
import type { Toaster } from './createToaster';

export const ToastContext = createContext<Toaster | null>(null);

const none = createStore(0, 'device');
/** What a sheet leaves free at the top of a phone. */
export const useToastHeight = () => useStore(useContext(ToastContext)?.height ?? none);

/** For components that may be drawn without a provider above them. */
export const useOptionalToast = (): Pick<Toaster, 'show' | 'clear' | 'goOn'> | null =>
  useContext(ToastContext);

export function useToast(): Pick<Toaster, 'show' | 'clear' | 'goOn'> {
  const toaster = useContext(ToastContext);
  if (!toaster) throw new Error('useToast: missing <ToastProvider> ancestor');
  return toaster;
}
