import type { StyleProp, TextStyle } from 'react-native';
import { Platform, StyleSheet } from 'react-native';

export type InterFace = 'Inter_400Regular' | 'Inter_500Medium' | 'Inter_600SemiBold' | 'Inter_700Bold';

const NAMED_WEIGHTS: Record<string, InterFace> = {
  normal: 'Inter_400Regular',
  regular: 'Inter_400Regular',
  medium: 'Inter_500Medium',
  semibold: 'Inter_600SemiBold',
  bold: 'Inter_700Bold',
};

/** A loaded face has one weight: Android draws a false bold unless the face itself is chosen. */
export function interFaceForWeight(weight?: string | number | null): InterFace {
  if (weight === undefined || weight === null) return 'Inter_400Regular';
  const named = typeof weight === 'string' ? NAMED_WEIGHTS[weight.trim().toLowerCase()] : undefined;
  if (named) return named;
  const number = typeof weight === 'number' ? weight : Number.parseInt(weight, 10);
  if (!Number.isFinite(number)) return 'Inter_400Regular';
  if (number >= 700) return 'Inter_700Bold';
  if (number >= 600) return 'Inter_600SemiBold';
  if (number >= 500) return 'Inter_500Medium';
  return 'Inter_400Regular';
}

export function resolveDefaultFontStyle(style?: TextStyle | null): { fontFamily: InterFace } | undefined {
  return style?.fontFamily ? undefined : { fontFamily: interFaceForWeight(style?.fontWeight) };
}

/**
 * The style as it is drawn: the face named, the device's text size applied. A run inside another text
 * inherits what it does not set itself, so only its own settings are resolved.
 */
export function drawnTextStyle(style: StyleProp<TextStyle>, factor: number, nested: boolean): TextStyle {
  const own = (StyleSheet.flatten(style) ?? {}) as TextStyle;
  const drawn: TextStyle = { ...own };
  if (!own.fontFamily && (!nested || own.fontWeight !== undefined)) {
    drawn.fontFamily = interFaceForWeight(own.fontWeight);
  }
  if (drawn.fontFamily) {
    if (Platform.OS === 'web') {
      // In a browser Chinese comes from the system's own face, which needs the weight.
      drawn.fontWeight ??= weightOfFace(drawn.fontFamily);
      drawn.fontFamily = `${drawn.fontFamily}, System`;
    } else {
      drawn.fontWeight = undefined;
    }
  }
  if (factor !== 1) {
    if (own.fontSize !== undefined || !nested) drawn.fontSize = scaled(own.fontSize ?? 14, factor);
    if (own.lineHeight) drawn.lineHeight = scaled(own.lineHeight, factor);
  }
  return drawn;
}

/** "PlusJakartaSans_800ExtraBold" says it in its name. */
const weightOfFace = (face: string) => /_([1-9]00)/.exec(face)?.[1] as TextStyle['fontWeight'];

const scaled = (size: number, factor: number) => Math.floor(size * factor * 10 + 0.5) / 10;
