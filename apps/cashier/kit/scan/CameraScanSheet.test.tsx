import { act, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { CameraScanSheet } from './CameraScanSheet';

const device = vi.hoisted(() => ({
  permission: { granted: true, canAskAgain: true },
  answer: { granted: true, canAskAgain: true },
  /** What the camera calls when it reads a code. */
  read: (_code: { data: string }) => {},
  fail: () => {},
}));
vi.mock('../../platform/media/barcodeCamera', () => ({
  prepareReader: async () => {},
  cameraPermission: { get: async () => device.permission, ask: async () => device.answer },
  CameraView: (props: { onBarcodeScanned: typeof device.read; onMountError: () => void }) => {
    device.read = props.onBarcodeScanned;
    device.fail = props.onMountError;
    return <div data-testid="camera" />;
  },
}));

beforeEach(() => {
  device.permission = { granted: true, canAskAgain: true };
  device.answer = { granted: true, canAskAgain: true };
});

function Count() {
  const [qty, setQty] = useState(0);
  return (
    <CameraScanSheet
      open
      onClose={() => {}}
      onCode={(code) => {
        if (code !== '8991002') return { kind: 'warn', message: `${code} tidak dikenal` };
        setQty(qty + 1);
        return { kind: 'counted', key: 'kopi', name: 'Kopi bubuk' };
      }}
      lineOf={() => ({ qty, qtyText: `${qty} pcs`, sub: 'Sistem 4' })}
      onMinusOne={() => setQty(qty - 1)}
    />
  );
}
const read = (data: string) => act(async () => device.read({ data }));

test('counts what it reads, tells what it does not know, and takes one off', async () => {
  renderInTill(<Count />);
  await screen.findByTestId('camera');
  await read(' 8991002 ');
  await read('8991002');
  await read('  ');
  await screen.findByText('1 pcs');
  await read('777');
  screen.getByText('777 tidak dikenal');
  fireEvent.click(screen.getByRole('button', { name: 'Kurangi satu' }));
  screen.getByText('0 pcs');
});

test('asks for the camera, and again when told to', async () => {
  device.permission = { granted: false, canAskAgain: true };
  device.answer = { granted: false, canAskAgain: true };
  renderInTill(<Count />);
  const allow = await screen.findByRole('button', { name: 'Izinkan kamera' });
  device.answer = { granted: false, canAskAgain: false };
  fireEvent.click(allow);
  await screen.findByText(/Kamera diblokir/);
});

test('a camera that did not start can be tried again', async () => {
  renderInTill(<Count />);
  await screen.findByTestId('camera');
  act(() => device.fail());
  fireEvent.click(screen.getByRole('button', { name: 'Coba lagi' }));
  await screen.findByText('Arahkan kamera ke barcode');
});

test('a camera that was allowed stays on when somebody comes back to a browser that can only ask', async () => {
  device.permission = { granted: false, canAskAgain: true };
  renderInTill(<Count />);
  await screen.findByTestId('camera');
  await act(async () => void document.dispatchEvent(new Event('visibilitychange')));
  screen.getByTestId('camera');
});
