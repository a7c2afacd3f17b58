import { createContext, useContext } from 'react';

/** Switches and choices below it can be read and not changed. */
export const SettingsLock = createContext(false);

export const useSettingsLocked = () => useContext(SettingsLock);
