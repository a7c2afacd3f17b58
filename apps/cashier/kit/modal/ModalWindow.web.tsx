import { type CSSProperties, type SyntheticEvent, useEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { onBackButton } from '../../platform/backButton';
import type { ModalWindowProps } from './modalWindowProps';
import { openLayer } from './pageLayers';

/** The page's own modal window: the toolkit's would lie under one that was mounted later but opened earlier. */
export function ModalWindow({ shown, label, onRequestClose, children }: ModalWindowProps) {
  const layer = useRef<HTMLDivElement>(null);
  // Read before the content is there, where a field may take the focus at once.
  const [opener] = useState(() => document.activeElement);
  useEffect(() => (shown && layer.current ? openLayer(layer.current, opener) : undefined), [shown, opener]);
  useEffect(() => {
    if (!shown) return;
    return onBackButton(() => {
      onRequestClose();
      return true;
    });
  }, [shown, onRequestClose]);

  return createPortal(
    // biome-ignore lint/a11y/useKeyWithClickEvents: the click is only kept, not answered
    <div
      ref={layer}
      role="dialog"
      aria-modal="true"
      aria-label={label}
      tabIndex={-1}
      style={shown ? window : { ...window, visibility: 'hidden' }}
      onClick={keepInside}
    >
      {children}
    </div>,
    document.body,
  );
}

/** Events of a portal reach its parents in the program too: a press in a sheet would press the row that opened it. */
const keepInside = (event: SyntheticEvent) => event.stopPropagation();

const window: CSSProperties = {
  position: 'fixed',
  inset: 0,
  zIndex: 100,
  display: 'flex',
  flexDirection: 'column',
  outline: 'none',
};
