/*
 * Shows the picture components in the gallery, each with sample photos and some with state of
 * their own, so that adding, removing, cropping and the camera can be tried by hand. The overlays
 * open on the layers that the gallery hands in. What is chosen or saved here stays in the state of
 * the example and goes to no service.
 */
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import type { Examples } from '#gallery/main.tsx';
import { Button } from '../basics/button';
import fromServer from '../icons/illustrations/bg_update_version_v3.svg';
import type { Layers } from '../layers';
import { Cover } from '../overlays/cover';
import { Toasts } from '../overlays/toasts';
import { AttachedPhotos } from './attached-photos';
import { Avatar } from './avatar';
import { CameraSession } from './camera/camera-session';
import { CameraView } from './camera/camera-view';
import { ChildHeader } from './child-header';
import { choosePhotos } from './choose-photos';
import { cropPhoto } from './cropper/crop-photo';
import { FullScreen } from './full-screen/full-screen';
import { Signs } from './full-screen/signs';
import type { Photo } from './photo-address';
import { PhotoBlock } from './photo-block';
import { PhotoStrip } from './photo-strip';
import { rejectPhoto } from './reject-photo';
import { viewPhotos } from './viewer/view-photos';

const colours = ['#f7b267', '#79addc', '#9ad1a5', '#c39bd3', '#f4978e'];
/**
 * Draws a numbered picture for each colour, so that order and position can be told apart in strips
 * and viewers.
 */
const drawn = colours.map((colour, index) => {
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="1200" height="900"><rect width="1200" height="900" fill="${colour}"/><circle cx="600" cy="450" r="300" fill="white" opacity=".5"/><text x="600" y="530" font-size="240" text-anchor="middle">${index + 1}</text></svg>`;
  // The encoding is needed: a bare "#" of a colour would begin the fragment of the address and cut
  // the drawing off there.
  return `data:image/svg+xml,${encodeURIComponent(drawing)}`;
});
/**
 * Six in all: five data addresses and one image that is loaded from a file.
 */
const samples = [...drawn, fromServer];

/**
 * Only the layers are shared with the gallery; toasts and cover are new with every call.
 */
const appWith = (layers: Layers) => ({ layers, toasts: new Toasts(), cover: new Cover() });

export const examples: Examples['examples'] = {
  Avatars: () => (
    <div style={{ display: 'flex', gap: 8 }}>
      <Avatar photo={samples[0]} />
      <Avatar photo="/nothing-here.jpg" />
      <Avatar photo={undefined} size={48} />
    </div>
  ),
  'Child header': () => (
    <>
      <ChildHeader fullName="Nguyễn Gia Hân" nickname="Na" className="Chồi 1" photo={samples[2]} />
      <ChildHeader fullName="Trần Minh Khôi" />
    </>
  ),
  'Photo strip': ({ layers }) => (
    <>
      <PhotoStrip layers={layers} photos={samples} />
      <br />
      <PhotoStrip layers={layers} photos={samples.slice(0, 2)} perRow={3} />
    </>
  ),
  'Photo block': ({ layers }) => {
    // Starts with seven entries, the last without a photo, to show how the block treats a missing
    // one. The blocks above it take one to four photos, and then twelve.
    const [photos, setPhotos] = useState<(string | undefined)[]>([...samples, undefined]);
    return (
      <div style={{ display: 'grid', gridTemplateColumns: 'repeat(2, minmax(0, 1fr))', gap: 16 }}>
        {[1, 2, 3, 4].map((count) => (
          <PhotoBlock key={count} layers={layers} photos={samples.slice(0, count)} />
        ))}
        <PhotoBlock layers={layers} photos={[...samples, ...samples]} />
        <PhotoBlock
          layers={layers}
          photos={photos}
          onRemove={(index) => setPhotos(photos.filter((_, other) => other !== index))}
        />
      </div>
    );
  },
  'Photos of a form': ({ layers }) => {
    // Holds addresses and files side by side: the samples are addresses, while those added later
    // are files from the device.
    const [photos, setPhotos] = useState<Photo[]>(samples.slice(0, 2));
    const add = async () => {
      // Asks only for the room that is left: with the two samples, 10 - 2 = 8. The 10 matches the
      // default `max` of `AttachedPhotos`, which hides its add button from there on.
      const chosen = await choosePhotos(appWith(layers), { max: 10 - photos.length });
      // Adds to the list as it is by then, since choosing takes a while and a photo may have been
      // removed since the tap.
      setPhotos((before) => [...before, ...chosen]);
    };
    return (
      <AttachedPhotos
        photos={photos}
        onAdd={add}
        onRemove={(index) => setPhotos(photos.filter((_, other) => other !== index))}
        onOpen={(start) =>
          viewPhotos(layers, photos, { start, caption: (index) => <p>Ảnh của lớp {index + 1}</p> })
        }
      />
    );
  },
  'One photo': ({ layers }) => {
    const [photo, setPhoto] = useState<Photo>();
    // Holds a single error, kept in state so that drawing again doesn't refill it. The first save
    // fails with it, and later ones succeed.
    const [attempts] = useState(() => [new Error('No connection')]);
    const crop = async (chosen: File | undefined) => {
      let saved: File | undefined;
      const save = async (square: File) => {
        // The first call takes the error out and throws it, so the cropper stays open; on the next
        // tap `pop` gives undefined and the square is kept.
        const failure = attempts.pop();
        if (failure) throw failure;
        saved = square;
      };
      if (chosen) await cropPhoto(layers, chosen, save);
      // Runs also when nothing was chosen or the cropper was left without saving. Then `saved` is
      // undefined and the avatar goes back to its default picture.
      setPhoto(saved);
    };
    return (
      <div style={{ display: 'flex', flexWrap: 'wrap', gap: 8 }}>
        <Avatar photo={photo} />
        <Button onClick={async () => crop((await choosePhotos(appWith(layers)))[0])}>Choose</Button>
        <Button
          onClick={() =>
            rejectPhoto(layers, {
              message: 'Không thấy rõ mặt.\nCô chụp lại nhé.',
              fromLibrary: true,
            })
          }
        >
          Reject
        </Button>
      </div>
    );
  },
  // A layer of its own, which the example closes through `layer.close` when the camera isn't
  // allowed or the photo is accepted.
  Camera: ({ layers }) => (
    <Button
      onClick={() =>
        layers.show((layer) => (
          <FullScreen layer={layer} leave={layers.back} label="Camera" signs={new Signs()} dark>
            <CameraExample layers={layers} close={layer.close} />
          </FullScreen>
        ))
      }
    >
      Camera
    </Button>
  ),
};

const CameraExample = observer(({ layers, close }: { layers: Layers; close: () => void }) => {
  // Made by a function, so that there is one session for as long as the example is mounted, not a
  // new one at each drawing.
  const [camera] = useState(() => new CameraSession(layers));
  useEffect(() => {
    // False means that there is no camera or no permission and the user has been told, so the page
    // closes. After another failure it stays, and the view offers another try.
    void camera.start().then((allowed) => allowed || close());
    // Can be handed over bare, because the session binds its methods. It turns the camera off when
    // the page goes.
    return camera.dispose;
  }, [camera, close]);
  // The session decides which buttons show: the shutter while there is no photo, the answers once
  // `shoot` has put one in place. `resume` drops it and returns to the live picture.
  return (
    <CameraView
      camera={camera}
      onShoot={camera.shoot}
      over={
        <Button look="grey" block>
          Điểm danh không hình ảnh
        </Button>
      }
      answers={
        <>
          <Button look="grey" size="large" onClick={camera.resume}>
            Chụp lại
          </Button>
          <Button size="large" onClick={() => close()}>
            Sử dụng ảnh này
          </Button>
        </>
      }
    />
  );
});
