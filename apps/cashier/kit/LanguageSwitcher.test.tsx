import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { I18nProvider } from '../i18n/I18nProvider';
import '../i18n/dictionary.rest.en';
import '../i18n/dictionary.rest.zh';
import { LangSwitcher } from './LanguageSwitcher';

test('the chip goes through all languages, the row marks the one in use', async () => {
  render(
    <I18nProvider>
      <LangSwitcher compact />
      <LangSwitcher />
    </I18nProvider>,
  );
  const inUse = () => screen.getByRole('button', { pressed: true }).textContent;
  fireEvent.click(await screen.findByRole('button', { name: 'Bahasa: Bahasa Indonesia' }));
  fireEvent.click(await screen.findByRole('button', { name: 'Language: English' }));
  const chip = await screen.findByRole('button', { name: '语言：中文' });
  expect(inUse()).toBe('中');
  fireEvent.click(chip);
  await screen.findByRole('button', { name: 'Bahasa: Bahasa Indonesia' });

  fireEvent.click(screen.getByRole('button', { name: 'Bahasa EN' }));
  expect(await screen.findByRole('button', { name: 'Language: English' })).toBeTruthy();
  expect(inUse()).toBe('EN');
});
