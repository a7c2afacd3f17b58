import { networkInterfaces } from 'node:os';
import type { FastifyInstance } from 'fastify';

/** What whoever runs the server decides. */
export interface Settings {
  /**
   * The address that links to this server start with, without a slash at its end. It never comes from a request:
   * anyone can ask for a link in another's name, and would choose where it leads.
   */
  readonly url: string;
  /**
   * How many proxies stand before the server. Each adds the address that it was asked from; without this number, all
   * guests behind one look like a single address, and use up each other's tries.
   */
  proxies: number;
  /** Every sign-in with a password also asks for a code. */
  codeAfterPassword: boolean;
  /** Of the Android program: an older one than the first doesn't work, one older than the second offers to update. */
  minApp: string;
  recommendedApp: string;
  /** Of a service that translates names, by the open interface of LibreTranslate; empty without one. */
  translateUrl: string;
  /** Answers hold the codes that were sent. For development only. */
  showCodes: boolean;
  /** A field that no schema knows is an error. For development only. */
  refuseUnknown: boolean;
}

export const settingsFor = (app: FastifyInstance, given: Partial<Settings> = {}): Settings => ({
  get url() {
    return given.url || addressOf(app);
  },
  proxies: given.proxies ?? 0,
  codeAfterPassword: given.codeAfterPassword ?? false,
  minApp: given.minApp ?? '',
  recommendedApp: given.recommendedApp ?? '',
  translateUrl: given.translateUrl ?? '',
  showCodes: given.showCodes ?? false,
  refuseUnknown: given.refuseUnknown ?? false,
});

/** What to type into a browser: on this machine, or on a tablet in the shop's network. */
function addressOf(app: FastifyInstance): string {
  const listening = app.server.address();
  if (!listening || typeof listening === 'string')
    throw new Error('The server has no address before it listens');
  const { address, port } = listening;
  if (address === '127.0.0.1' || address === '::1') return `http://localhost:${port}`;
  if (address !== '0.0.0.0' && address !== '::') return `http://${address}:${port}`;
  const own = Object.values(networkInterfaces()).flatMap((each) => each ?? []);
  const reachable = own.find(({ family, internal }) => family === 'IPv4' && !internal);
  return `http://${reachable?.address ?? 'localhost'}:${port}`;
}
