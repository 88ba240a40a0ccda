/** What the device tells of itself and of its surroundings. */
export interface Device {
  /** Whether the service's host can be reached. */
  isOnline(): Promise<boolean>;
  /** Called when the app comes back to the foreground and when it leaves it. */
  onVisibility(changed: (visible: boolean) => void): void;
  /** Opens a web, mail or phone address outside the app. */
  openOutside(address: string): void;
  /** The device's model and its system, as far as it tells them. */
  describe(): Promise<{ model: string; system: string }>;
  /** Hands a "mailto:" address to the e-mail application; false when there seems to be none. */
  writeMail(address: string): Promise<boolean>;
}

declare global {
  interface Navigator {
    /** Not in every browser. */
    userAgentData?: {
      getHighEntropyValues(names: string[]): Promise<Record<string, string>>;
    };
  }
}

const MAIL_OPENS_WITHIN = 2000;

export function browserDevice(): Device {
  return {
    async isOnline() {
      if (!navigator.onLine) return false;
      const signal = AbortSignal.timeout(10_000);
      const answer = await fetch('/health', { method: 'HEAD', cache: 'no-store', signal }).catch(
        () => undefined,
      );
      return answer !== undefined;
    },
    onVisibility(changed) {
      document.addEventListener('visibilitychange', () => changed(!document.hidden));
    },
    openOutside: (address) => void window.open(address, '_blank', 'noopener,noreferrer'),
    async describe() {
      const names = ['model', 'platform', 'platformVersion'];
      const known = await navigator.userAgentData?.getHighEntropyValues(names);
      const [, told = ''] = /\((.*?)\)/.exec(navigator.userAgent) ?? [];
      const system = known && `${known.platform} ${known.platformVersion}`;
      return { model: known?.model || told, system: system ?? told };
    },
    writeMail(address) {
      location.assign(address);
      // The browser doesn't say whether it found an application; but that would come to the front.
      return new Promise((answer) => {
        addEventListener('blur', () => answer(true), { once: true });
        addEventListener('visibilitychange', () => answer(true), { once: true });
        setTimeout(() => answer(false), MAIL_OPENS_WITHIN);
      });
    },
  };
}
