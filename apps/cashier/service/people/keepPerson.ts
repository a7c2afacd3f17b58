import { peekRawPref, setStrPref, useRawPref } from '../../api/outlet/settingsPrefs';

const KEEP_PREF = 'service.keepPetugas';
const keeps = (stored: string | null): boolean => stored !== 'reset';

/** Whether the next ticket begins with whoever served the last one. So it does until somebody says otherwise. */
export const keepsPerson = (): boolean => keeps(peekRawPref(KEEP_PREF));
export const useKeepsPerson = (): boolean => keeps(useRawPref(KEEP_PREF));
export const setKeepsPerson = (wanted: boolean) => setStrPref(KEEP_PREF, wanted ? 'keep' : 'reset');
