import type { ReactNode } from 'react';

export interface ModalWindowProps {
  /** False hides the window and keeps its content. */
  shown: boolean;
  /** What a screen reader calls it. */
  label?: string;
  onRequestClose: () => void;
  children: ReactNode;
}
