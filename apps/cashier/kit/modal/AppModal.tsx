import { type ReactNode, useLayoutEffect, useState } from 'react';
import { ScanField } from '../scan/ScanField';
import { noteWindowChange, noteWindowOpening } from '../strayPress';
import { ToastHost } from '../toast/ToastHost';
import { AppModalEntryContext, closeTopAppModal, markModalShown, useOpenEntry } from './appModalStack';
import { useGuestModalsHeld } from './guestScreenHolds';
import { ModalWindow } from './ModalWindow';

export interface AppModalProps {
  visible: boolean;
  /** The system's back button, or Escape in a browser. */
  onRequestClose?: () => void;
  /** What a screen reader calls the dialog. */
  label?: string;
  /** The customer's own screen, which alone stays in sight while a guest holds the device. */
  guestScreen?: boolean;
  /** Doesn't count as a modal that stands above a screen. */
  transient?: boolean;
  children?: ReactNode;
}

/** The one way to draw something in a window of its own above everything else. */
export function AppModal({ visible, guestScreen, ...props }: AppModalProps) {
  const held = useGuestModalsHeld() && !guestScreen;
  const [mounted, setMounted] = useState(false);
  // Once open it stays mounted while a guest holds the device: what was typed in it must not be lost.
  const keep = visible && (mounted || !held);
  if (keep !== mounted) setMounted(keep);
  return keep ? <OpenModal {...props} shown={!held} isGuests={guestScreen === true} /> : null;
}

function OpenModal({
  shown,
  isGuests,
  transient = false,
  onRequestClose,
  label,
  children,
}: Omit<AppModalProps, 'visible' | 'guestScreen'> & { shown: boolean; isGuests: boolean }) {
  const entry = useOpenEntry(() => onRequestClose?.());
  useLayoutEffect(
    () => (entry && shown && !transient ? markModalShown(entry) : undefined),
    [entry, shown, transient],
  );
  useLayoutEffect(() => {
    noteWindowOpening();
    return noteWindowChange;
  }, []);
  if (!entry) return null;
  return (
    <ModalWindow shown={shown} label={label} onRequestClose={closeTopAppModal}>
      <AppModalEntryContext value={entry}>
        {/* Guests type into a page of their own, from which it would take the focus. */}
        {!isGuests && <ScanField />}
        {children}
        <ToastHost inSheet />
      </AppModalEntryContext>
    </ModalWindow>
  );
}
