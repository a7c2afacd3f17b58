import { render } from '@testing-library/react';
import type { ReactNode } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { I18nContext } from '../i18n/I18nProvider';
import { translate } from '../i18n/translate';
import { ScanField } from '../kit/scan/ScanField';
import { ToastProvider } from '../kit/toast/ToastProvider';

const indonesian = {
  lang: 'ID' as const,
  setLang: () => {},
  t: (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params),
};

/** Draws a part of the till below the providers that its root gives to every screen. */
export const renderInTill = (part: ReactNode) => render(part, { wrapper: TillRoot });

export const TillRoot = ({ children }: { children: ReactNode }) => (
  <SafeAreaProvider>
    <I18nContext value={indonesian}>
      <ToastProvider>
        <ScanField />
        {children}
      </ToastProvider>
    </I18nContext>
  </SafeAreaProvider>
);
