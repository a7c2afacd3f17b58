/*
 * Draws an `AnimatedView` and reads from the document's style sheets which keyframes the browser
 * was given.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { AnimatedView } from './animated';

test('a browser gets keyframes that it can read', () => {
  const turning = {
    animationName: {
      '0': { transform: [{ rotate: '0deg' }, { translateX: 8 }] },
      '0.5': { transform: 'scale(2)' },
    },
    animationDuration: 700,
  };
  render(<AnimatedView testID="turning" style={turning} />);
  // The rule's name is generated, so it has to be read from the drawn element.
  const name = getComputedStyle(screen.getByTestId('turning')).animationName;
  const rules = [...document.styleSheets].flatMap((sheet) => [...sheet.cssRules]).map((rule) => rule.cssText);
  const keyframes = rules.find((rule) => rule.includes(`keyframes ${name}`));
  // The key 0.5 becomes 50%, the bare 8 gets its `px`, and a transform that is already text stays
  // unchanged.
  expect(keyframes?.replace(/\s+/g, '')).toContain(
    '{0%{transform:rotate(0deg)translateX(8px);}50%{transform:scale(2);}}',
  );
});
