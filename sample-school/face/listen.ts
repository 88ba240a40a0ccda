import { createSecureServer } from 'node:http2';
import type { AddressInfo } from 'node:net';
import { connectNodeAdapter } from '@connectrpc/connect-node';
import { Vizor } from '#features/face/protocol/vizor_pb.ts';
import type { SampleSchool } from '..';
import { makeCertificate } from './certificate';
import { vizor } from './vizor';

/** Serves the sample's face service as the real one is: gRPC over TLS, with its own authority. */
export async function listenForFaces(sample: SampleSchool, certificate = makeCertificate()) {
  const answer = connectNodeAdapter({
    routes: (router) => router.service(Vizor, vizor(sample)),
    connect: false,
    grpcWeb: false,
  });
  const server = createSecureServer(certificate, answer);
  await new Promise<void>((resolve) => server.listen(0, 'localhost', resolve));
  // It ends with the process, whatever else does.
  server.unref();
  const { port } = server.address() as AddressInfo;
  return { address: `localhost:${port}`, authority: certificate.cert };
}
