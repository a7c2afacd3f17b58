import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { refreshOutletsCache } from '../api/outlet/outlets';
import { SessionContext } from '../session/SessionContext';
import { anAccount, openShop } from '../session/shop.fixture';
import { enterAsOwner } from '../session/staffSession';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { TeacherChips } from './TeacherChips';

const server = await startTillServer();

test('where nobody serves yet, the first teacher is added with the class and gives it', async () => {
  const { shop } = await openShop(server, { vertical: 'service', modules: ['jadwal_kelas'] });
  await refreshOutletsCache();
  const choose = vi.fn();
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <TeacherChips value={null} onChange={choose} />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByText('Tambah pengajar'));
  fireEvent.change(await screen.findByLabelText('Nama', { selector: 'input' }), {
    target: { value: 'Maya' },
  });
  fireEvent.click(screen.getByRole('button', { name: 'Simpan' }));
  await screen.findByText('Maya');
  await waitFor(() => expect(choose).toHaveBeenCalledWith(expect.stringMatching(/-/)));
});
