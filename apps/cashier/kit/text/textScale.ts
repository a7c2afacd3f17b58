import { useWindowDimensions } from 'react-native';
import { setStrPref, useRawPref } from '../../api/outlet/settingsPrefs';
import { createStore, useStore } from '../../platform/createStore';

export const TEXT_SCALE_CHOICES = ['sangat-kecil', 'kecil', 'normal'] as const;
export type TextScaleChoice = (typeof TEXT_SCALE_CHOICES)[number];
export const TEXT_SCALE_FACTORS: Record<TextScaleChoice, number> = {
  'sangat-kecil': 0.78,
  kecil: 0.88,
  normal: 1,
};
export const TEXT_SCALE_PREF_KEY = 'displayCashier.textScale';

/** Of the system's text size: rows, buttons and fields hold it up to here, beyond it they would cut off words and amounts. */
export const LARGEST_TEXT = 1.3;

const factor = createStore(1, 'device');

export function setGlobalTextScale(choice: string): void {
  factor.set(TEXT_SCALE_FACTORS[choice as TextScaleChoice] ?? 1);
}

/** The device keeps it. */
export function chooseTextScale(choice: TextScaleChoice): void {
  setStrPref(TEXT_SCALE_PREF_KEY, choice);
  setGlobalTextScale(choice);
}
export function useTextScaleChoice(): TextScaleChoice {
  const stored = useRawPref(TEXT_SCALE_PREF_KEY);
  return TEXT_SCALE_CHOICES.find((choice) => choice === stored) ?? 'normal';
}

export const useTextScaleFactor = () => useStore(factor);

/** The system's own text size, for screens that fit texts into fixed boxes. */
export function useFontScale(): number {
  const { fontScale } = useWindowDimensions();
  return fontScale > 0 ? fontScale : 1;
}
