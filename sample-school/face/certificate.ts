/*
 * Writes a self-signed X.509 certificate by hand, as nested DER items, and returns it with its
 * private key as PEM text. The small helpers at the end each wrap bytes in a tag and a length;
 * makeCertificate nests their results from the inside out, signs the finished content and puts the
 * signature beside it.
 */
import { generateKeyPairSync, randomBytes, sign } from 'node:crypto';
import { addDays } from 'date-fns';

const SEQUENCE = 0x30;
const SET = 0x31;
const OBJECT_ID = 0x06;
const DNS_NAME = 0x82;

/**
 * The content bytes of object identifiers in hex; id() adds tag and length.
 */
const COMMON_NAME = '550403';
const BASIC_CONSTRAINTS = '551d13';
const SUBJECT_ALT_NAME = '551d11';
const ECDSA_WITH_SHA256 = '2a8648ce3d040302';

/**
 * A new key with a certificate for one host, which is its own authority. Node can read certificates
 * but not write them, and a key that lies in a repository protects nobody.
 */
export function makeCertificate({
  host = 'localhost',
  from = addDays(new Date(), -1),
  until = addDays(from, 366),
} = {}) {
  const { privateKey, publicKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' });
  // Used twice below, as issuer and as subject. That they are equal makes the certificate its own
  // authority.
  const name = item(SEQUENCE, item(SET, item(SEQUENCE, id(COMMON_NAME), text('Sample authority'))));
  // X.509 wants the same algorithm inside the signed content and next to the signature, so both
  // places share this item.
  const algorithm = item(SEQUENCE, id(ECDSA_WITH_SHA256));
  const content = item(
    SEQUENCE,
    item(0xa0, integer(Buffer.from([2]))),
    integer(Buffer.concat([Buffer.from([1]), randomBytes(8)])),
    algorithm,
    name,
    item(SEQUENCE, time(from), time(until)),
    name,
    publicKey.export({ type: 'spki', format: 'der' }),
    item(
      0xa3,
      item(
        SEQUENCE,
        extension(BASIC_CONSTRAINTS, item(SEQUENCE, item(0x01, Buffer.from([0xff])))),
        extension(SUBJECT_ALT_NAME, item(SEQUENCE, item(DNS_NAME, Buffer.from(host)))),
      ),
    ),
  );
  // The signature covers the exact bytes of content, so nothing in it may change after this. The
  // leading 0 is the number of unused bits that a bit string begins with.
  const signature = item(0x03, Buffer.from([0]), sign('sha256', content, privateKey));
  const certificate = item(SEQUENCE, content, algorithm, signature).toString('base64');
  return {
    key: privateKey.export({ type: 'pkcs8', format: 'pem' }),
    cert: `-----BEGIN CERTIFICATE-----\n${certificate.replace(/.{64}/g, '$&\n')}\n-----END CERTIFICATE-----\n`,
  };
}

/** One item of DER: what it is, how long, and its content. */
function item(tag: number, ...parts: Buffer[]): Buffer {
  const content = Buffer.concat(parts);
  const { length } = content;
  // Below 128 the length is one byte; above, a first byte tells how many follow. 300 becomes 0x82,
  // 1, 44, as Buffer.from keeps only the low eight bits of each number. Two bytes reach up to
  // 65535.
  const size =
    length < 128 ? [length] : length < 256 ? [0x81, length] : [0x82, length >> 8, length];
  return Buffer.concat([Buffer.from([tag, ...size]), content]);
}

/**
 * Takes the bytes as they are, and DER reads a set top bit as a minus sign. The serial number
 * therefore starts with a byte of 1 before its random ones.
 */
const integer = (bytes: Buffer) => item(0x02, bytes);
const id = (hex: string) => item(OBJECT_ID, Buffer.from(hex, 'hex'));
const text = (value: string) => item(0x0c, Buffer.from(value));
/**
 * Cuts the century and the milliseconds off the ISO text and drops the separators, which leaves
 * YYMMDDHHMMSS and a Z. With two digits for the year, this form only serves years up to 2049.
 */
const time = (date: Date) =>
  item(0x17, Buffer.from(`${date.toISOString().slice(2, 19).replace(/[-T:]/g, '')}Z`));
const extension = (name: string, value: Buffer) => item(SEQUENCE, id(name), item(0x04, value));
