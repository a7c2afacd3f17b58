/*
 * Creates one toaster per mounted provider, starts it in an effect whose cleanup clears its
 * timers, and draws its toasts after the children.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { createToaster } from './createToaster';
import { ToastHost } from './ToastHost';
import { ToastContext } from './useToast';

export function ToastProvider({ children }: { children: ReactNode }) {
  const [toaster] = useState(createToaster);
  useEffect(() => toaster.start(), [toaster]);
  return (
    <ToastContext value={toaster}>
      {children}
      <ToastHost />
    </ToastContext>
  );
}
