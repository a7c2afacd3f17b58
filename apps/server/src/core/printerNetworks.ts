import { BlockList, isIPv4 } from 'node:net';
import { whoOpens } from '@meradin/domain/device/whoOpens';
import { type Connection, type Entry, entriesOf } from './connection.ts';
import { plainLine } from './plainLine.ts';

/** Who wants to print, and how the request came here. */
export interface PrintingTill {
  tenantId: string;
  address: string;
  header(name: string): string | undefined;
}

export interface ShopNetwork {
  /** Where people outside reach the server. */
  url?: string | undefined;
  proxies?: number | undefined;
  businesses(): { id: string; name: string }[];
}

interface Opening extends Entry {
  hosts: BlockList;
  port: number;
}

/** `192.168.1.0/24` stands for port 9100 of each, `192.168.1.60:9101` for another one of that printer. */
const OPENING = /^([\d.]+)(?:\/(\d{1,2})|:(\d{1,5}))?$/;
const PRINTER = /^([\d.]+):([1-9]\d*)$/;
const USUAL_PORT = 9100;

/** Of an IPv6 address, a call only knows the first half. */
const isThisMachine = (address: string) => /^(::ffff:)?127\.|^::1$|^0:0:0:0::/.test(address);
const isPrivate = (address: string) =>
  isThisMachine(address) ||
  /^(::ffff:)?(10|169\.254|172\.(1[6-9]|2\d|3[01])|192\.168)\.|^f[cd]|^fe[89ab]/.test(address);

/** The only place that decides to which printers the server opens connections, and for whom. */
export class PrinterNetworks implements Connection {
  readonly #setting: string;
  readonly #shop: ShopNetwork;
  /** One slip in the setting, and nothing is open: the rest may not be what was meant either. */
  readonly #openings: readonly Opening[] | null;

  constructor(setting = '', shop: ShopNetwork) {
    this.#setting = setting;
    this.#shop = shop;
    const read = entriesOf(setting).map(readOpening);
    this.#openings = read.every((opening) => opening !== null) ? read : null;
  }

  /** Whether this till may print at that printer; without one, whether at any. */
  mayPrint(till: PrintingTill, printer?: string): boolean {
    const isNear = !this.#isKnownOutside && this.#isNear(till);
    const open = (this.#openings ?? []).filter(({ business }) =>
      business ? business === till.tenantId : isNear,
    );
    if (printer === undefined) return open.length > 0;
    const [, host = '', port] = PRINTER.exec(printer) ?? [];
    return isIPv4(host) && open.some((each) => each.port === Number(port) && each.hosts.check(host));
  }

  tell(): string[] {
    if (!this.#openings) {
      return [`MERADIN_PRINTERS can’t be read, so no printer is open: “${plainLine(this.#setting)}”`];
    }
    const businesses = this.#shop.businesses();
    const strange = this.#openings
      .filter(({ business }) => business && businesses.every(({ id }) => id !== business))
      .map(({ business, value }) => `Printers at ${value} are open to ${business}, none of your businesses.`);
    const forAll = this.#openings.filter(({ business }) => !business).map(({ value }) => value);
    if (forAll.length === 0) return strange;
    if (!this.#isKnownOutside) {
      return [`Tills of the shop’s network print at ${forAll.join(', ')}.`, ...strange];
    }
    const named = businesses.map(({ id, name }) => {
      const whole = forAll.map((value) => `${id}=${value}`).join();
      return `  ${plainLine(name)}: MERADIN_PRINTERS=${whole}`;
    });
    const why = `at ${this.#shop.url}, strangers can look like tills of the shop`;
    return [
      `Nobody prints at ${forAll.join(', ')}: ${why}. The setting has to begin with the id of a business.`,
      ...named,
      ...strange,
    ];
  }

  tellOf(tenantId: string): string | undefined {
    const own = (this.#openings ?? []).filter(({ business }) => business === tenantId);
    return own.length > 0 ? `printers at ${own.map(({ value }) => value).join(', ')}` : undefined;
  }

  /**
   * At a domain, the shop's own tills come by way of the router's outer address. Some routers then show them as
   * strangers, others strangers as if they were in the shop.
   */
  get #isKnownOutside(): boolean {
    const { url = '' } = this.#shop;
    const host = URL.canParse(url) ? new URL(url).hostname : url;
    // Also a name that ends in ".home" may lead to the router's outer address.
    const isName = !isIPv4(host) && !/^(|localhost|\[.*\])$/.test(host);
    return isName || whoOpens(host) === 'everybody';
  }

  /** Whoever is in the shop's network can print there anyway; a stolen sign-in from elsewhere can't. */
  #isNear({ address, header }: PrintingTill): boolean {
    const proxies = header('x-forwarded-for')?.split(',').length ?? (header('forwarded') ? Infinity : 0);
    // Behind a tunnel or a proxy that isn't counted, everybody has the address of the machine that it runs on.
    const isOwn = proxies <= (isThisMachine(address) ? 0 : (this.#shop.proxies ?? 0));
    return isOwn && isPrivate(address);
  }
}

function readOpening({ business, value }: Entry): Opening | null {
  const [, host = '', bits = '32', port = USUAL_PORT] = OPENING.exec(value) ?? [];
  if (!isIPv4(host) || Number(bits) > 32 || !(Number(port) > 0 && Number(port) < 65_536)) return null;
  const hosts = new BlockList();
  hosts.addSubnet(host, Number(bits));
  return { business, value, hosts, port: Number(port) };
}
