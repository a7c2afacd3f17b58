/*
 * Renders texts and reads back their computed styles or their characters, so scaling, faces,
 * inheritance and the rewriting of signs are checked together as they reach the page. The text
 * scale is global: `setGlobalTextScale` redraws what is mounted, hence the `act` around it.
 */
import { act, render, screen } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { Text } from './Text';
import { setGlobalTextScale } from './textScale';

// The scale would otherwise carry over into the next test.
afterEach(() => act(() => setGlobalTextScale('normal')));

const drawn = (text: string) => {
  const { fontSize, lineHeight, fontFamily } = getComputedStyle(screen.getByText(text));
  // In a browser the family ends in ", System"; only the face before it counts.
  return { fontSize, lineHeight, face: fontFamily.split(',')[0] };
};

// Sizes are rounded to tenths: at a factor of 0.88 the default 14 gives 12.32, drawn at 12.3px. A
// line height that isn't set stays "normal".
test.each([
  ['kecil', {}, '12.3px', 'normal'],
  ['kecil', { fontSize: 15, lineHeight: 20 }, '13.2px', '17.6px'],
  ['sangat-kecil', { fontSize: 10.5 }, '8.2px', 'normal'],
  ['besar', { fontSize: 15 }, '15px', 'normal'],
])('the text size "%s" draws %o at %s', (choice, style, fontSize, lineHeight) => {
  render(<Text style={style}>Total</Text>);
  const own = drawn('Total');
  act(() => setGlobalTextScale(choice));
  expect(drawn('Total')).toMatchObject({ fontSize, lineHeight });
  act(() => setGlobalTextScale('normal'));
  // Each size is worked out from the unscaled style, so no rounding is left behind.
  expect(drawn('Total')).toEqual(own);
});

test('a run inside a text changes only what it sets itself', () => {
  act(() => setGlobalTextScale('kecil'));
  render(
    <Text style={{ fontSize: 20, fontWeight: '600' }}>
      <Text>Total</Text>
      <Text style={{ fontWeight: '700' }}>185.000</Text>
      <Text style={{ fontSize: 10 }}>Rp</Text>
    </Text>,
  );
  // Inherited, already scaled: a second scaling would give 15.5px.
  expect(drawn('Total')).toMatchObject({ fontSize: '17.6px', face: 'Inter_600SemiBold' });
  expect(drawn('185.000')).toMatchObject({ fontSize: '17.6px', face: 'Inter_700Bold' });
  expect(drawn('Rp')).toMatchObject({ fontSize: '8.8px', face: 'Inter_600SemiBold' });
});

test('an amount below zero has a true minus, and a word keeps its hyphen', () => {
  render(<Text>{'Pre-order -Rp 2.500 (-3)'}</Text>);
  expect(screen.getByText('Pre-order −Rp 2.500 (−3)')).toBeTruthy();
});

test('Chinese texts that were put together read as one', () => {
  render(<Text>{'服务 40%, 商品 10%。 2 条特别规则。'}</Text>);
  expect(screen.getByText('服务 40%，商品 10%。2 条特别规则。')).toBeTruthy();
});

// The `testID` sends the second amount through the toolkit's element, while the first is a plain
// `div`; both ways must drop the dots.
test('a fitted amount isn’t cut before its last digits for a fraction of a pixel', () => {
  const end = (text: string) => getComputedStyle(screen.getByText(text)).textOverflow;
  render(
    <>
      <Text numberOfLines={1} adjustsFontSizeToFit>
        15.000
      </Text>
      <Text numberOfLines={1} adjustsFontSizeToFit testID="total">
        80.000
      </Text>
      <Text numberOfLines={1}>Minyak goreng</Text>
    </>,
  );
  expect(['15.000', '80.000', 'Minyak goreng'].map(end)).toEqual(['clip', 'clip', 'ellipsis']);
});
