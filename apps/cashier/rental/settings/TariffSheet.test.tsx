import { rentalOpFault } from '@meradin/domain/rental/changes/opFault';
import { aConfig, aKelas, anOutlet } from '@meradin/domain/rental/config.fixture';
import type { RentalConfig } from '@meradin/wire/rental/rentalConfig';
import { fireEvent, renderHook, screen } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { saveCachedRentalConfig } from '../../api/rental/rentalConfig';
import { setActiveTenant } from '../../api/storage/activeTenant';
import { renderInTill } from '../../testing/renderInTill';
import { draftConfig } from './configDraft';
import { discardRentalEdits, useRentalEditing } from './draftStore';
import { TariffSheet } from './TariffSheet';

beforeEach(() => {
  setActiveTenant('hall');
  discardRentalEdits();
});

const openUntil = (id: string, close_min: number) =>
  anOutlet({
    id,
    hours: [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({ weekday, open_min: 600, close_min, closed: false })),
  });
const unit = { code: 'Meja 1', kelas_id: 'regular', maintenance_at: null };
const [day] = aKelas().windows;

test.each([
  ['the evening’s price lasts as long as the other outlet is open', ['jakarta', 'depok'], 120],
  ['a class that no unit has yet keeps its price for closed hours', [], 120],
])('a tariff gets other hours: %s', async (_, rentedAt, evening) => {
  const kelas = aKelas({
    windows: [
      { ...day!, name: 'Siang', start_min: 600, end_min: 1_020 },
      { ...day!, name: 'Malam', start_min: 1_020, end_min: 120 },
    ],
  });
  const outlets = [openUntil('jakarta', 1_320), openUntil('depok', 120)];
  const units = rentedAt.map((outlet_id) => ({ ...unit, outlet_id, table_id: outlet_id }));
  const config = aConfig({ kelas: [kelas], outlets, units });
  await saveCachedRentalConfig(config as RentalConfig);
  renderInTill(
    <TariffSheet config={config} kelas={kelas} outlet={outlets[0]!} name="Siang" onClose={() => {}} />,
  );
  const later = await screen.findByLabelText(/^Sampai lebih lama/);
  for (let half = 0; half < 2; half++) fireEvent.click(later);
  fireEvent.click(screen.getByRole('button', { name: 'Terapkan' }));
  const { draft } = renderHook(useRentalEditing).result.current;
  const ends = draftConfig(config, draft).kelas[0]!.windows.map(({ name, end_min }) => [name, end_min]);
  expect(ends).toEqual([
    ['Siang', 1_080],
    ['Malam', evening],
  ]);
});

test('a tariff can end sooner in hours that are closed by now', async () => {
  const kelas = aKelas({ windows: [{ ...day!, name: 'Malam', start_min: 600, end_min: 120 }] });
  const outlet = openUntil('jakarta', 1_320);
  const config = aConfig({ kelas: [kelas], outlets: [outlet] });
  await saveCachedRentalConfig(config as RentalConfig);
  renderInTill(<TariffSheet config={config} kelas={kelas} outlet={outlet} name="Malam" onClose={() => {}} />);
  fireEvent.click(await screen.findByLabelText(/^Sampai lebih awal/));
  fireEvent.click(screen.getByRole('button', { name: 'Terapkan' }));
  const { draft } = renderHook(useRentalEditing).result.current;
  expect(draftConfig(config, draft).kelas[0]!.windows).toMatchObject([{ start_min: 600, end_min: 90 }]);
});

test('the prices of a hall outlast one for Ramadan, when it opens in the evening alone', async () => {
  const windows = [
    { ...day!, name: 'Siang', start_min: 600, end_min: 1_020 },
    { ...day!, name: 'Malam', start_min: 1_020, end_min: 120 },
  ];
  const hours = openUntil('jakarta', 120).hours!.map((each) => ({ ...each, open_min: 1_200 }));
  const outlet = anOutlet({ hours });
  const units = [{ ...unit, outlet_id: outlet.id, table_id: 'T1' }];
  const saved = aConfig({ kelas: [aKelas({ windows })], outlets: [outlet], units });
  await saveCachedRentalConfig(saved as RentalConfig);
  const current = () => draftConfig(saved, renderHook(useRentalEditing).result.current.draft);
  const sheet = (name: string | null) => {
    const config = current();
    return renderInTill(
      <TariffSheet config={config} kelas={config.kelas[0]!} outlet={outlet} name={name} onClose={() => {}} />,
    );
  };

  const added = sheet(null);
  fireEvent.change(await screen.findByLabelText('Nama tarif'), { target: { value: 'Ramadan' } });
  fireEvent.change(screen.getByLabelText('Harga per jam'), { target: { value: '30000' } });
  for (const weekday of ['Sen', 'Sel', 'Rab', 'Kam', 'Jum', 'Sab', 'Min']) {
    fireEvent.click(screen.getByRole('button', { name: weekday }));
  }
  // From ten in the morning, as the sheet has it, until two at night.
  for (let half = 0; half < 18; half++) fireEvent.click(screen.getByLabelText(/^Sampai lebih lama/));
  fireEvent.click(screen.getByRole('button', { name: 'Terapkan' }));
  const hoursOf = () => current().kelas[0]!.windows.map((each) => [each.name, each.start_min, each.end_min]);
  expect(hoursOf()).toEqual([
    ['Siang', 600, 1_020],
    ['Malam', 1_020, 1_200],
    ['Ramadan', 1_200, 120],
  ]);

  added.unmount();
  sheet('Ramadan');
  fireEvent.click(await screen.findByRole('button', { name: /^Hapus/ }));
  expect(current().kelas[0]!.windows).toEqual(windows);
});

test('a new tariff takes its hours from the others, also where nobody has said when the outlet is open', async () => {
  const kelas = aKelas();
  const outlet = anOutlet({ hours: [] });
  const config = aConfig({ kelas: [kelas], outlets: [outlet] });
  await saveCachedRentalConfig(config as RentalConfig);
  renderInTill(<TariffSheet config={config} kelas={kelas} outlet={outlet} name={null} onClose={() => {}} />);
  fireEvent.change(await screen.findByLabelText('Nama tarif'), { target: { value: 'Siang' } });
  fireEvent.change(screen.getByLabelText('Harga per jam'), { target: { value: '20000' } });
  fireEvent.click(screen.getByRole('button', { name: 'Sen' }));
  fireEvent.click(screen.getByRole('button', { name: 'Terapkan' }));
  const [data] = draftConfig(config, renderHook(useRentalEditing).result.current.draft).kelas;
  expect(data!.windows.map(({ name }) => name)).toContain('Siang');
  expect(rentalOpFault({ op: 'kelas.put', data: data! })).toBeNull();
});
