import { act, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { Text } from '../kit/text/Text';
import { renderInTill } from '../testing/renderInTill';
import { crashGuard } from './boot/crashGuard';
import type { RootParts } from './boot/rootParts';
import { enterPhase, setRootState } from './boot/rootState';
import { openView, useCurrentView } from './currentView';
import { Root } from './Root';
import { requestSettingsPanel, useSettingsPanel } from './settingsPanel';

beforeEach(() => setRootState({ phase: null }));

const page = (name: string) => () => <Text>{name}</Text>;

const parts: RootParts = {
  account: {
    readSession: async () => null,
    SignIn: page('Masuk'),
    Gate: ({ children }) => children,
  },
  kitchen: { loadPairing: async () => null, Display: page('Dapur'), Pairing: page('Kode') },
  activities: { suspensionProbe: page('Pantau') },
  Till: page('Kasir'),
};

test('the device follows its phase: sign-in, till, kitchen display', async () => {
  vi.stubEnv('EXPO_PUBLIC_API_URL', 'http://localhost:9');
  renderInTill(<Root parts={parts} />);
  await screen.findByText('Masuk');
  screen.getByText('Pantau');
  act(() => enterPhase('in'));
  screen.getByText('Kasir');
  act(() => enterPhase('kitchen'));
  screen.getByText('Dapur');
  expect(screen.queryByText('Pantau')).toBeNull();
  vi.unstubAllEnvs();
});

test('a panel that breaks is reported, and the till opens without it, then the settings', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const report = vi.fn(() => 'id');
  const Till = crashGuard(() => {
    const [view, panel] = [useCurrentView(), useSettingsPanel()];
    if (view === 'pengaturan' && panel === 'printer') throw new Error('no printer');
    return <Text>{view}</Text>;
  }, report);
  renderInTill(<Till />);
  act(() => requestSettingsPanel('printer'));
  expect(report).toHaveBeenCalledOnce();
  act(() => screen.getByRole('button', { name: 'Buka lagi' }).click());
  screen.getByText('kasir');
  act(() => openView('pengaturan'));
  screen.getByText('pengaturan');
});
