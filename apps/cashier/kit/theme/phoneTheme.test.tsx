/*
 * Switches the scheme while parts of the phone are on screen, and checks that they follow by both
 * routes: reading `PT` within `PhoneThemeRoot`, and the hook outside it. The second test covers
 * the cache of `themedStyles`.
 */
import { act, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { PhoneThemeRoot } from '../../shell/phone/PhoneThemeRoot';
import { PT, themedStyles, usePhoneTheme } from './phoneTheme';
import { themeFor } from './schemes';
import { setScheme } from './useTheme';

// The scheme is shared by the whole module, so it would leak into the next test.
afterEach(() => act(async () => setScheme('solid-light')));

/**
 * `PT` notifies nobody: this shows new colours only if it is rendered again.
 */
const Inside = () => <Text>{`inside ${PT.ink}`}</Text>;

const Outside = () => <Text>{`outside ${usePhoneTheme().ink}`}</Text>;

test('the phone and its parts that tablets show without its frame change with the scheme', async () => {
  const complaints = vi.spyOn(console, 'error');
  render(
    <>
      <Outside />
      <PhoneThemeRoot>
        <Inside />
      </PhoneThemeRoot>
    </>,
  );
  await act(async () => setScheme('solid-dark'));
  const { text } = themeFor('solid-dark');
  screen.getByText(`inside ${text}`);
  screen.getByText(`outside ${text}`);
  // React reports its warnings through `console.error`.
  expect(complaints).not.toHaveBeenCalled();
});

test('styles are made once for each scheme', () => {
  const make = vi.fn((pt: typeof PT) => ({ color: pt.ink }));
  const getStyles = themedStyles(make);
  const light = getStyles();
  expect(getStyles()).toBe(light);
  setScheme('solid-dark');
  expect(getStyles()).toEqual({ color: themeFor('solid-dark').text });
  expect(make).toHaveBeenCalledTimes(2);
});
