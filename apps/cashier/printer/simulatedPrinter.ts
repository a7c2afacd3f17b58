/*
 * Stands in for a printer by keeping slips in a store instead of sending their bytes to hardware.
 * Each write puts a slip in front of the list that all simulated printers share.
 */
import { createStore } from '../platform/createStore';
import type { PrinterDevice } from './printerDevice';
import type { PrinterTransport, WriteOptions } from './transport';

export interface SimulatedSlip {
  id: number;
  at: number;
  printer: PrinterDevice;
  label: string;
  bytes: Uint8Array;
  isTest: boolean;
}

const KEPT = 8;
/**
 * Counted across printers, so two of them never give slips the same id.
 */
let lastId = 0;

/** What the simulated printers printed, the newest first. */
export const simulatedSlips = createStore<readonly SimulatedSlip[]>([], 'device');

/** A printer without paper: its slips are shown on the screen. */
export class SimulatedTransport implements PrinterTransport {
  #isOn = false;

  constructor(readonly device: PrinterDevice) {}

  isConnected = () => this.#isOn;

  async connect() {
    this.#isOn = true;
  }

  async disconnect() {
    this.#isOn = false;
  }

  async write(bytes: Uint8Array, { fresh = false, label = '' }: WriteOptions = {}) {
    const slip = { id: ++lastId, at: Date.now(), printer: this.device, label, bytes, isTest: fresh };
    // With 8 slips kept, a ninth pushes out the oldest.
    simulatedSlips.set((slips) => [slip, ...slips].slice(0, KEPT));
  }
}
