import { useKeepAwake as keepAwake } from 'expo-keep-awake';

/** The screen stays lit while the component is drawn. */
export const useKeepAwake = (): void => keepAwake(undefined, { suppressDeactivateWarnings: true });
