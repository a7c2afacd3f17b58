import { type ComponentType, useEffect } from 'react';
import { madePrep } from '../catalog/editor/recipe/productionRequest';
import { useStore } from '../platform/createStore';
import { stockReportAsked } from '../reports/stock/stockLosses';
import { peekStockEntryRequest, subscribeStockEntry } from '../shell/stockEntryRequest';
import { CountView } from './count/CountView';
import { ExpiryView } from './expiry/ExpiryView';
import { LabelOffer } from './labels/LabelOffer';
import { StockMovementView } from './movement/StockMovementView';
import { ProductionView } from './production/ProductionView';
import { startProduction } from './production/productionDraft';
import { ReceiveView } from './receive/ReceiveView';
import { StockShelf } from './StockShelf';
import { SerialView } from './serials/SerialView';
import { openStockPlace, type StockPlace, stockPlace } from './stockPlace';

const PLACES: Record<StockPlace, ComponentType> = {
  shelf: StockShelf,
  count: CountView,
  receive: ReceiveView,
  transfer: ReceiveView,
  expiry: ExpiryView,
  production: ProductionView,
  serials: SerialView,
  movement: StockMovementView,
};

export function StockView() {
  const Place = PLACES[useStore(stockPlace)];
  useEffect(() => {
    const lead = () => peekStockEntryRequest() && openStockPlace('shelf');
    lead();
    return subscribeStockEntry(lead);
  }, []);
  const made = useStore(madePrep);
  useEffect(() => {
    if (!made) return;
    madePrep.set(null);
    startProduction(made);
    openStockPlace('production');
  }, [made]);
  const isReportAsked = useStore(stockReportAsked);
  useEffect(() => {
    if (!isReportAsked) return;
    stockReportAsked.set(false);
    openStockPlace('movement');
  }, [isReportAsked]);
  return (
    <>
      <Place />
      <LabelOffer />
    </>
  );
}
