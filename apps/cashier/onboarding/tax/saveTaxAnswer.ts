import type { Outlet } from '@meradin/wire/outlet/outlets';
import { patchOutlet } from '../../api/outlet/outlets';
import { patchTenant } from '../../api/payment/receiptConfig';
import { reloadCatalog } from '../../catalog/catalogStore';
import { itemWritten } from '../../catalog/visibilitySignal';
import { type TaxAnswer, taxAnswerChange } from './taxAnswers';

/**
 * The rule of the prices first: should the rest fail, the question stays open and no guest has paid a tax that nobody
 * chose. `keepsItems`: what is on the menu already costs guests the same as before.
 */
export async function saveTaxAnswer(outlet: Outlet, answer: TaxAnswer, keepsItems: boolean): Promise<void> {
  const change = taxAnswerChange(outlet, answer);
  if (Object.keys(change.tenant).length > 0) {
    await patchTenant({ ...change.tenant, keeps_items: keepsItems });
  }
  await patchOutlet(outlet.id, change.outlet);
  itemWritten();
  void reloadCatalog();
}
