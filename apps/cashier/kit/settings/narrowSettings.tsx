import { createContext, type ReactNode, useContext } from 'react';

const Narrow = createContext(false);

/** Around settings panels on a phone: their rows stack instead of standing side by side. */
export const NarrowSettingsProvider = ({
  when = true,
  children,
}: {
  /** What turns with the device says it here: another tree would forget what was typed. */
  when?: boolean;
  children: ReactNode;
}) => <Narrow value={when}>{children}</Narrow>;

export const useNarrowSettings = () => useContext(Narrow);
