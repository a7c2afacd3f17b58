import { createContext, type ReactNode, useContext } from 'react';

const Narrow = createContext(false);

/** Around settings panels on a phone: their rows stack instead of standing side by side. */
export const NarrowSettingsProvider = ({ children }: { children: ReactNode }) => (
  <Narrow value={true}>{children}</Narrow>
);

export const useNarrowSettings = () => useContext(Narrow);
