import { onUnmounted, watch } from 'vue'

/** The music behind what is on screen: another address changes it, an empty one ends it. */
export function useMusic(src: () => string) {
  let player: UniApp.InnerAudioContext | undefined
  watch(
    src,
    address => {
      player?.destroy()
      player = undefined
      if (!address) return
      player = uni.createInnerAudioContext()
      Object.assign(player, { src: address, loop: true })
      player.play()
    },
    { immediate: true },
  )
  onUnmounted(() => player?.destroy())
}
