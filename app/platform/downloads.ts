import { browserDevice } from './device';

interface Downloads {
  /**
   * Puts a picture among the device's own; fails when it did not get there. Gives false for one that
   * the page may show but not read: it is opened outside, where the user can save it.
   */
  savePicture(address: string, fileName: string): Promise<boolean>;
}

/** The host's downloader. It answers with a text, or with nothing when it failed. */
interface Downloader {
  postMessage(message: string): void;
  onmessage: ((event: { data: unknown }) => void) | null;
}

declare global {
  interface Window {
    rk_downloader?: Downloader;
  }
}

const PATIENCE = 60_000;

export function pageDownloads(downloader = window.rk_downloader): Downloads {
  return { savePicture: downloader ? (...file) => handOver(downloader, ...file) : saveFromPage };
}

function handOver(downloader: Downloader, address: string, fileName: string): Promise<true> {
  const { href: url } = new URL(address, location.href);
  const options = { headers: null, ignoreSSL: null, connectTimeout: null, useWorkManager: true };
  return new Promise((saved, failed) => {
    const giveUp = () => failed(new Error('The host did not save the picture'));
    setTimeout(giveUp, PATIENCE);
    downloader.onmessage = ({ data }) => (data ? saved(true) : giveUp());
    downloader.postMessage(
      JSON.stringify({ method: 'downloadFile', arguments: { url, fileName, ...options } }),
    );
  });
}

async function saveFromPage(address: string, fileName: string): Promise<boolean> {
  const device = browserDevice();
  const response = await fetch(address, { signal: AbortSignal.timeout(PATIENCE) }).catch(
    async (error) => {
      // The browser tells a picture that may not be read and a lost connection by the same error.
      if (error instanceof TypeError && (await device.isOnline())) return undefined;
      throw error;
    },
  );
  if (!response) {
    device.openOutside(address);
    return false;
  }
  if (!response.ok) throw new Error(`No picture at ${address}`);
  download(await response.blob(), fileName);
  return true;
}

/** Hands a contact to the phone, which asks its user whether to keep it. */
export function offerContact(card: string, name = 'contact') {
  download(new Blob([card], { type: 'text/vcard' }), `${name}.vcf`);
}

function download(file: Blob, fileName: string) {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = fileName;
  link.click();
  // The browser still reads it after the click.
  setTimeout(() => URL.revokeObjectURL(link.href), PATIENCE);
}
