import type { OrderEvent, StreamSignal } from '@meradin/wire/bills/orderStream';
import { Platform } from 'react-native';
import { allOf } from '../../platform/allOf';
import { lifecycle } from '../../platform/lifecycle';
import {
  tickClearInterval,
  tickClearTimeout,
  tickSetInterval,
  tickSetTimeout,
} from '../../platform/tickSource';
import { isApiConfigured } from '../http/serverAddress';
import { jitterDown } from '../online/jitter';
import { currentStatus, recordFetchOutcome, subscribeNetworkBack } from '../online/onlineStatus';
import { subscribeReconnect } from '../online/reconnect';
import { openEventStream } from './eventStreamRequest';
import { createOrderChanges } from './orderChanges';
import type { OrderStreamEvent } from './orderStreamEvent';
import type { StreamFrame } from './parseFrames';
import { streamClientId } from './streamClientId';
import { emitStreamSignal } from './streamSignals';

const BACK_OFF_MS = [1_000, 2_000, 5_000, 10_000, 30_000];
/** The server gives a sign of life every 15 seconds. */
const SILENCE_MS = 45_000;
const WORDLESS_TRIES = 2;
const POLL_MS = 10_000;
const STREAM_RETRY_MS = 60_000;

/** Hears of the outlet's orders, by the stream or by asking. Returns the function that ends it. */
export function openOrderConnection(
  outletId: string,
  dispatch: (event: OrderStreamEvent) => void,
): () => void {
  if (!isApiConfigured()) return () => {};

  let isClosed = false;
  let failures = 0;
  let heardAt = 0;
  let wasConnected = false;
  let closeStream: (() => void) | null = null;
  /** The next try of the stream, or while there is one, the end of our patience with its silence. */
  let timer: unknown = null;
  let polls: unknown = null;

  const changes = createOrderChanges(outletId, tell);

  function tell(event: OrderStreamEvent) {
    if (isClosed) return;
    dispatch(event);
    emitStreamSignal(outletId, { kind: 'order_changed' });
  }

  function openAfter(ms: number) {
    tickClearTimeout(timer);
    timer = tickSetTimeout(open, ms);
  }

  function open() {
    stop();
    if (isClosed) return;
    let isNew = true;
    let isCaughtUp = false;
    let isAsking = false;
    async function catchUp() {
      if (isCaughtUp || isAsking) return;
      isAsking = true;
      isCaughtUp = await changes.read('catchup');
      isAsking = false;
    }

    const query = new URLSearchParams({ outlet_id: outletId, client_id: streamClientId() });
    closeStream = openEventStream(`/v1/orders/stream?${query}`, {
      received(frames) {
        stopPolling();
        failures = 0;
        heardAt = Date.now();
        openAfter(SILENCE_MS);
        // What was missed is asked for at once, which a till that believes itself offline would refuse.
        if (isNew) recordFetchOutcome(true);
        isNew = false;
        if (isCaughtUp) changes.noteLive();
        else void catchUp();
        frames.forEach(take);
      },
      ended(how) {
        closeStream = null;
        if (how === 'full') open();
        else if (how === 'refused') poll();
        // A proxy may hold the answer back, and cut a line on which it has heard nothing.
        else if (isNew && failures >= WORDLESS_TRIES && currentStatus() === 'online') poll();
        else openAfter(jitterDown(BACK_OFF_MS[Math.min(failures++, BACK_OFF_MS.length - 1)]!));
      },
    });
    // A proxy that holds the answer back would keep us waiting for ever.
    tickClearTimeout(timer);
    timer = tickSetTimeout(poll, SILENCE_MS);
  }

  function take({ event, data }: StreamFrame) {
    try {
      if (event !== 'signal') return tell(JSON.parse(data) as OrderEvent);
      const signal = JSON.parse(data) as StreamSignal;
      const isConnected = signal.kind === 'connected';
      emitStreamSignal(outletId, signal, isConnected && wasConnected);
      wasConnected ||= isConnected;
    } catch (error) {
      console.warn('order stream: a frame could not be read', error);
    }
  }

  /** For networks that don't let streams through. */
  function poll() {
    stop();
    const ask = (how: 'polled' | 'catchup') => {
      if (currentStatus() !== 'offline') void changes.read(how);
    };
    stopPolling();
    ask('catchup');
    // A new price or member is no change of an order: nobody would tell of it until the next start.
    if (currentStatus() !== 'offline') emitStreamSignal(outletId, { kind: 'connected' }, true);
    polls = tickSetInterval(() => ask('polled'), POLL_MS);
    openAfter(STREAM_RETRY_MS);
  }

  function stopPolling() {
    tickClearInterval(polls);
    polls = null;
  }

  function stop() {
    tickClearTimeout(timer);
    closeStream?.();
    closeStream = null;
  }

  function pause() {
    stop();
    stopPolling();
  }

  function kick() {
    const isDelivering = closeStream !== null && Date.now() - heardAt < SILENCE_MS;
    if (!isDelivering) open();
  }

  /** A stream that was open before the network went away may never say that it has ended. */
  function startAnew() {
    failures = 0;
    open();
  }

  const ends = [lifecycle.onForeground(kick), subscribeReconnect(kick), subscribeNetworkBack(startAnew)];
  // A phone ends requests of sleeping programs anyway; a hidden page of a browser goes on.
  if (Platform.OS !== 'web') ends.push(lifecycle.onBackground(pause));
  open();

  return () => {
    isClosed = true;
    pause();
    allOf(ends)();
  };
}
