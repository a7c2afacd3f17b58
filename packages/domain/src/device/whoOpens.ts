/** Whose phones and tablets get an answer: this computer alone, those in the shop's network, or everybody's. */
export type Openers = 'computer' | 'shop' | 'everybody';

const HOST = /^(?:[a-z]+:\/\/)?(\[[^\]]*\]|[^:/?#]*)/;
/** Each device is "localhost" to itself. */
const COMPUTER = /^(|localhost|127\.[\d.]+|\[::1\])$/;
/** Numbers that no other network finds, and names that only the shop's own router knows. */
const SHOP =
  /^(10|192\.168|172\.(1[6-9]|2\d|3[01])|169\.254)\.[\d.]+$|^\[f([cd][\da-f]|e[89ab])[\da-f]:|^[^.[]+$|\.(local|lan|home|internal|home\.arpa)$/;

export function whoOpens(address: string): Openers {
  const host = HOST.exec(address.toLowerCase())![1]!;
  if (COMPUTER.test(host)) return 'computer';
  return SHOP.test(host) ? 'shop' : 'everybody';
}
