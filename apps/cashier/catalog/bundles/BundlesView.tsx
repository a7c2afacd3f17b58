import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { ListAndEditor } from '../menu/MenuView';
import { BundleList } from './BundleList';

/** What is sold together at one price. */
export const BundlesView = () => (
  <ListAndEditor list={<BundleList />} shows={({ item, draft }) => isBundle(item ?? draft)} />
);
