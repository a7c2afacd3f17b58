/*
 * Checks which Inter face a weight leads to, and when a style's own family is kept. The last test
 * needs `Platform.OS` to be "web": elsewhere `drawnTextStyle` clears the weight.
 */
import { expect, test } from 'vitest';
import { drawnTextStyle, interFaceForWeight, resolveDefaultFontStyle } from './face';

// Numbers between two faces go down to the lighter one, as 650 to 600; an unreadable word counts
// as regular.
test.each([
  [undefined, 'Inter_400Regular'],
  ['  SemiBold ', 'Inter_600SemiBold'],
  ['650', 'Inter_600SemiBold'],
  [800, 'Inter_700Bold'],
  [450, 'Inter_400Regular'],
  ['heavy', 'Inter_400Regular'],
])('the weight %s is drawn in %s', (weight, face) => {
  expect(interFaceForWeight(weight)).toBe(face);
});

test('a text that names its family keeps it', () => {
  expect(
    resolveDefaultFontStyle({ fontFamily: 'JetBrainsMono_500Medium', fontWeight: '800' }),
  ).toBeUndefined();
  expect(resolveDefaultFontStyle({ fontFamily: '', fontWeight: '800' })).toEqual({
    fontFamily: 'Inter_700Bold',
  });
});

test('Chinese in a title is as heavy as the face of the title, which has no Chinese', () => {
  const title = { fontFamily: 'PlusJakartaSans_800ExtraBold' };
  expect(drawnTextStyle(title, 1, false)).toMatchObject({ fontWeight: '800' });
});
