import { onUnmounted, watch } from 'vue'

/** Plays the music of the current work, again and again. Another address changes the music, an empty one stops it. */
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
