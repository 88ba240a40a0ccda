import { useState } from 'react';
import { Illustration } from '../icons/illustration';
import type { IllustrationName } from '../icons/illustration-names';
import { type Photo, usePhotoAddress } from './photo-address';
import styles from './picture.module.css';

interface PictureProps {
  photo: Photo | undefined;
  /** Shows until the photo is there, and in its place when there is none or it is broken. */
  instead?: IllustrationName;
  /** Shows all of it, where it would else be cut to fill the place. */
  whole?: boolean;
  alt?: string;
  className?: string;
}

/** Pictures that have been shown are at hand: in rows that scroll back they need nothing before them. */
const shownBefore = new Set<string>();

/** Fills its place with a photo, which is fetched when it comes into view. */
export function Picture({
  photo,
  instead = 'ic_image_placeholder',
  whole,
  alt = '',
  className = '',
}: PictureProps) {
  const address = usePhotoAddress(photo);
  const [loaded, setLoaded] = useState<string>();
  const [broken, setBroken] = useState<string>();
  const isThere =
    !!address && broken !== address && (loaded === address || shownBefore.has(address));
  return (
    <span className={`${styles.place} ${className}`} data-whole={whole}>
      {!isThere && <Illustration name={instead} />}
      {address && broken !== address && (
        <img
          key={address}
          src={address}
          alt={alt}
          loading="lazy"
          draggable={false}
          decoding="async"
          data-loaded={isThere || undefined}
          onLoad={() => {
            if (isThere) return;
            if (photo === address) shownBefore.add(address);
            setLoaded(address);
          }}
          onError={() => setBroken(address)}
        />
      )}
    </span>
  );
}
