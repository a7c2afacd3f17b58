import type { ComponentType } from 'react';
import { useStore } from '../platform/createStore';
import { CountView } from './count/CountView';
import { ExpiryView } from './expiry/ExpiryView';
import { LabelOffer } from './labels/LabelOffer';
import { ProductionView } from './production/ProductionView';
import { ReceiveView } from './receive/ReceiveView';
import { StockShelf } from './StockShelf';
import { SerialView } from './serials/SerialView';
import { type StockPlace, stockPlace } from './stockPlace';

const PLACES: Record<StockPlace, ComponentType> = {
  shelf: StockShelf,
  count: CountView,
  receive: ReceiveView,
  transfer: ReceiveView,
  expiry: ExpiryView,
  production: ProductionView,
  serials: SerialView,
};

export function StockView() {
  const Place = PLACES[useStore(stockPlace)];
  return (
    <>
      <Place />
      <LabelOffer />
    </>
  );
}
