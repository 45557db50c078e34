import { expect, test } from 'vitest'
import {
  shortenWordArtText,
  createEmptyWordArtForm,
  createEmptyVideoForm,
  toWordArtForm,
  toWordArtRequest,
  toggleCameraDirection,
  toVideoForm,
  toVideoRequest,
} from '@/areas/studio/services/workOrder'

const theme = { sceneSubjectId: 11, psceneSubjectId: 1 }

test('words are cut to the longest possible text, but never within a character', () => {
  const table = [
    ['世界和平万岁', '世界和平万岁'],
    ['世界和平万岁啊', '世界和平万岁'],
    ['世界和平万𠮷', '世界和平万'],
    ['abcd𠮷', 'abcd𠮷'],
  ]
  for (const [typed, kept] of table) expect(shortenWordArtText(typed!)).toBe(kept)
})

test('word art is ordered with the settings of its form, and the form can be filled in again from the work', () => {
  const more = { model: 500, ratio: '16:9', price: 6, theme }
  const form = {
    ...createEmptyWordArtForm(),
    words: '世界和平万岁啊',
    shapes: '鸽子',
    texture: '油画',
    transparent: true,
  }
  const free = toWordArtRequest(form, { ...more, isFree: true })
  expect(free).toMatchObject({
    textureStyle: 'material',
    outputImageRatio: '16:9',
    prompt: '鸽子|油画',
    textContent: '世界和平万岁',
    alphaChannel: true,
    fontName: 'dongfangdakai',
    imageUrl: '',
    price: 6,
    rechargeAmount: 6,
  })
  expect(toWordArtRequest(form, { ...more, isFree: false })).toMatchObject({
    prompt: '',
    fontName: '',
    alphaChannel: true,
  })
  expect(toWordArtRequest({ ...form, shapes: '', texture: '' }, { ...more, isFree: true }).prompt).toBe('')
  const drawn = toWordArtRequest({ ...form, byPicture: true, picture: ['/a.png'] }, { ...more, isFree: true })
  expect(drawn).toMatchObject({ outputImageRatio: '', imageUrl: '/a.png' })

  const work = { presetWordKeywordOriginal: free.textContent, modelSubjectId: 0, imgUrl: '' }
  const reopened = toWordArtForm({ ...work, modelParameterPrompt: JSON.stringify(free) } as never)
  expect(reopened).toEqual({ ...form, words: '世界和平万岁' })
})

test('only the first model uses all settings of a video; the reference picture is filled in again from the work', () => {
  const form = { ...createEmptyVideoForm(), prompt: '海浪', seed: '7', picture: ['/b.png'] }
  const first = toVideoRequest(form, { isFirst: true, model: 500, theme })
  expect(first.videoParams).toMatchObject({ prompt: '海浪', seed: '7', mediaUrl: '/b.png', frame: 24, consistency: 12 })
  expect(toVideoRequest(form, { isFirst: false, model: 501, theme }).videoParams).toEqual({
    prompt: '海浪',
    aspectRatio: '16:9',
  })
  const work = { presetWordKeywordOriginal: '{"prompt":"海浪","aspectRatio":"9:16"}', imgUrl: '/b.png' }
  expect(toVideoForm(work as never)).toMatchObject({
    prompt: '海浪',
    aspectRatio: '9:16',
    picture: ['/b.png'],
    seed: '',
  })
  expect(toggleCameraDirection({ value: 1 }, 1, true)).toEqual({ value: 0, status: false })
  expect(toggleCameraDirection({ value: 0 }, 2, false)).toEqual({ value: 2, status: false })
})
