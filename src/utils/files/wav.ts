/** Creates a wav file with one channel. `frames` are its samples, which have 16 bits each. */
export function createWavFile(frames: ArrayBuffer[], sampleRate: number) {
  const size = frames.reduce((sum, frame) => sum + frame.byteLength, 0)
  const file = new Uint8Array(44 + size)
  const [RIFF, WAVE, fmt, data] = [0x46464952, 0x45564157, 0x20746d66, 0x61746164]
  const [pcmWithOneChannel, twoBytesWith16Bits] = [0x10001, 0x100002]
  new Uint32Array(file.buffer, 0, 11).set([
    ...[RIFF, 36 + size, WAVE],
    ...[fmt, 16, pcmWithOneChannel, sampleRate, 2 * sampleRate, twoBytesWith16Bits],
    ...[data, size],
  ])
  let position = 44
  for (const frame of frames) {
    file.set(new Uint8Array(frame), position)
    position += frame.byteLength
  }
  return file.buffer
}
