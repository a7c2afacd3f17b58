import { ListAndEditor } from '../menu/MenuView';
import { BundleList, isPackage } from './BundleList';

/** What is sold together at one price, or paid ahead for several visits. */
export const BundlesView = () => (
  <ListAndEditor list={<BundleList />} shows={({ item, draft }) => isPackage(item ?? draft)} />
);
