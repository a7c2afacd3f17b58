import { act, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { applyPhoneScheme, PT, phoneScheme, themedStyles, usePhoneTheme } from './phoneTheme';
import { themeFor } from './schemes';
import { setScheme, useThemeOnly } from './useTheme';

afterEach(() =>
  act(async () => {
    setScheme('solid-light');
    applyPhoneScheme('solid-light');
  }),
);

function PhoneRoot() {
  const { scheme } = useThemeOnly();
  if (phoneScheme() !== scheme) applyPhoneScheme(scheme);
  return <Text key={scheme}>{`inside ${PT.ink}`}</Text>;
}

const Outside = () => <Text>{`outside ${usePhoneTheme().ink}`}</Text>;

test('a phone drawn in another scheme takes what stands beside it along', async () => {
  const complaints = vi.spyOn(console, 'error');
  render(
    <>
      <Outside />
      <PhoneRoot />
    </>,
  );
  await act(async () => setScheme('solid-dark'));
  const { text } = themeFor('solid-dark');
  screen.getByText(`inside ${text}`);
  screen.getByText(`outside ${text}`);
  expect(complaints).not.toHaveBeenCalled();
});

test('styles are made once for each scheme', () => {
  const make = vi.fn((pt: typeof PT) => ({ color: pt.ink }));
  const getStyles = themedStyles(make);
  const light = getStyles();
  expect(getStyles()).toBe(light);
  applyPhoneScheme('solid-dark');
  expect(getStyles()).toEqual({ color: themeFor('solid-dark').text });
  expect(make).toHaveBeenCalledTimes(2);
});
